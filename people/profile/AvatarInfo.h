#pragma once
#include "engine/record/Fields.h"

namespace velmora {

ENUM(AvatarSource, Unknown, Local, Facebook);

/// Says which face belongs to a player, his own or that of another.
struct AvatarInfo {
    struct AvatarInfoDetails {
        std::string Id;
        void Describe(Fields& f) { f(FIELDS(Id)); }
        bool operator==(const AvatarInfoDetails&) const = default;
    };
    AvatarSource Source{};
    AvatarInfoDetails Details;   // the face's id, or that of the account whose picture it is

    void Describe(Fields& f);
    bool operator==(const AvatarInfo&) const = default;

    static AvatarInfo Local(std::string id) { return {AvatarSource::Local, {std::move(id)}}; }
};

/// The form in which servers know it: {"Source":1,"Details":{"Id":"AvatarLady"}}
class ProfileAvatarsUtils {
public:
    /// Unknown for any other text.
    static AvatarInfo GetAvatarInfo(std::string_view avatarDataJson);
    static std::string GetJson(AvatarInfo avatarInfo);
};

}
