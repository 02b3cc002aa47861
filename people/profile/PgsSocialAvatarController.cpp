/*
 * Fetches the picture of the player's game services account, rounds it and keeps it in a file on
 * the device. A successful sign-in starts Fetch, which writes a changed picture and lets ShowSaved
 * hand it to the provider. PostLoad takes the same last step, so a picture saved earlier does not
 * have to wait for a sign-in.
 */
#include "people/profile/PgsSocialAvatarController.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/events/AccountEvents.h"
#include "engine/Log.h"
#include "engine/asset/Assets.h"
#include "engine/draw/Pictures.h"
#include "engine/file/File.h"
#include "engine/file/Folders.h"
#include "engine/object/Container.h"
#include "engine/task/Background.h"
#include "people/profile/IconAvatarDataProvider.h"
#include "platform/accounts/CloudAccounts.h"

namespace velmora {

static const Installer pgsSocialAvatarControllerInstaller("PgsSocialAvatarController", [](Container& c) {
    c.Single<PgsSocialAvatarController>().As<IStateControllerInterface>();
});

// 16 MiB, the limit given for each reading of the saved file.
static constexpr std::uint64_t mostBytes = 1 << 24;
static constexpr std::uint32_t mostPixels = 4096;   // on each side
static constexpr int faceSize = 300;                // as the game's own faces
static constexpr float faceRadius = 60;

static std::string AvatarPath() { return Folders::Persistent() + "/" + std::string(IconAvatarDataProvider::OwnPictureId); }

// Reads four bytes, highest first: 00 00 01 2C gives 300. The caller has to make sure that they
// lie within the text.
static std::uint32_t NumberAt(std::string_view bytes, std::size_t place) {
    std::uint32_t number = 0;
    for (const char byte : bytes.substr(place, 4)) number = number << 8 | std::uint8_t(byte);
    return number;
}

/// A whole PNG of a size that every device can show. His cloud may still be bringing the rest of it.
static bool IsPicture(std::string_view bytes) {
    using namespace std::literals;
    // 45 bytes are the signature (8), the IHDR chunk (25) and the IEND chunk (12). The sv suffix
    // matters: as a plain C string the beginning would stop at its first zero byte.
    if (bytes.size() < 45 || !bytes.starts_with("\x89PNG\r\n\x1a\n\0\0\0\rIHDR"sv) || !bytes.ends_with("IEND\xae\x42\x60\x82"sv))
        return false;
    // Width follows the signature, the chunk's length and its type, 8 + 4 + 4 = 16 bytes; height
    // comes 4 later.
    const std::uint32_t width = NumberAt(bytes, 16), height = NumberAt(bytes, 20);
    return std::min(width, height) > 0 && std::max(width, height) <= mostPixels;
}

PgsSocialAvatarController::PgsSocialAvatarController() { Listen<&PgsSocialAvatarController::OnStatusChanged>(); }

void PgsSocialAvatarController::OnStatusChanged(const GameServicesAuthStatusChanged& event) {
    if (event.authenticateStatus == AuthenticateStatus::Success) TryFetchAvatar();
}

void PgsSocialAvatarController::TryFetchAvatar() {
    // One fetch at a time: a request during a running one is dropped, not queued.
    if (fetching.IsDone()) fetching = Fetch();
}

Task<> PgsSocialAvatarController::Fetch() {
    const std::string picture = co_await accounts["GameServices"].GetPicture();
    if (picture.empty()) co_return;
    if (!IsPicture(picture)) co_return Log::Info("The picture of the player's account is no PNG that can be shown");
    const std::string face = co_await InBackground([picture] { return Pictures::Rounded(picture, faceSize, faceRadius); });
    // An unchanged face ends here, so the file is not written again and no listener has to
    // refresh. If there is no file yet, the comparison is false and the face is saved.
    if (face.empty() || face == ReadWhole(AvatarPath(), mostBytes)) co_return;
    if (WriteWhole(AvatarPath(), face)) ShowSaved();
}

void PgsSocialAvatarController::ShowSaved() {
    const std::optional<std::string> picture = ReadWhole(AvatarPath(), mostBytes);
    // The file may be absent or incomplete; then the faces stay as they are.
    if (!picture || !IsPicture(*picture)) return;
    if (std::string sprite = assets.Add("avatars/own", ".png", *picture); !sprite.empty()) avatars.SetOwnPicture(std::move(sprite));
}

}
