/*
 * Turns a player's face into JSON and back; text that does not begin an object, or that fails to
 * parse, gives the default value with source Unknown and no id.
 */
#include "people/profile/AvatarInfo.h"
#include "engine/record/Json.h"

namespace velmora {

/// The source goes as a number.
void AvatarInfo::Describe(Fields& f) {
    int source = int(Source);
    f("Source, Details", source, Details);
    // A number that names no known source, such as 7, becomes Unknown, so no stray enum value gets
    // further.
    Source = source == int(AvatarSource::Local) || source == int(AvatarSource::Facebook) ? AvatarSource(source) : AvatarSource::Unknown;
}

AvatarInfo ProfileAvatarsUtils::GetAvatarInfo(std::string_view avatarDataJson) {
    AvatarInfo info;
    if (!avatarDataJson.starts_with('{')) return info;
    try {
        FromJson(avatarDataJson, info);
    } catch (const std::exception&) { return {}; }
    return info;
}

std::string ProfileAvatarsUtils::GetJson(AvatarInfo avatarInfo) { return ToJson(avatarInfo); }

}
