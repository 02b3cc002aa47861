/*
 * Keeps the server's record of the player in step with the profile, and holds the server's
 * handlers for that record. Loading, connecting and changes of name, face or language all lead to
 * TellWhoThePlayerIs, which compares the payload's JSON with what was told last and sends it only
 * if it differs. The strings told and toldAs carry this memory from call to call. The update
 * handler checks pace and lengths before it writes the player's row.
 */
#include "people/profile/GameServerConnectionProvider.h"
#include "core/Installer.h"
#include "core/device/DeviceInfo.h"
#include "core/events/AccountEvents.h"
#include "core/network/INetworkInfoProvider.h"
#include "engine/asset/Texts.h"
#include "engine/object/Container.h"
#include "people/names/Letters.h"
#include "people/names/NameHandlerHelper.h"
#include "people/profile/ProfileController.h"
#include "platform/client/SocketAPI.h"
#include "platform/server/ServerRules.h"
#include <stdexcept>

namespace velmora {

static const Installer serverWrapperInstaller("ServerWrapperInstaller", [](Container& c) {
    c.Single<GameServerConnectionProvider>().As<IStateControllerInterface>();
});

// An answer without an id is an error: an empty toldAs would look to OnConnected as if no server
// had answered yet.
void UserInfo::Check() {
    if (Id.empty()) throw std::runtime_error("get account error: empty id");
}

GameServerConnectionProvider::GameServerConnectionProvider() {
    Listen<&GameServerConnectionProvider::OnConnected>(socket.SocketConnected);
    Listen<&GameServerConnectionProvider::TellWhoThePlayerIs>(texts.OnLanguageChanged);
    Listen<Profile_UserNameChanged, &GameServerConnectionProvider::TellWhoThePlayerIs>();
    Listen<Profile_SaveChanges, &GameServerConnectionProvider::TellWhoThePlayerIs>();
}

void GameServerConnectionProvider::PostLoad() {
    told.clear();   // another player may have been loaded
    socket.Connect();
    TellWhoThePlayerIs();
}

/// A server that has lost its world takes him for somebody new.
void GameServerConnectionProvider::OnConnected() {
    // If the id differs from the one the last good answer carried, the server has to hear
    // everything again, even an unchanged name and face. An empty toldAs leaves nothing to
    // compare.
    if (!toldAs.empty() && toldAs != auth.UserId()) told.clear();
    TellWhoThePlayerIs();
}

Task<> GameServerConnectionProvider::TellWhoThePlayerIs() {
    // Leaves told as it is, so the next event tries again with the same data.
    if (!auth.IsAllowed() || !network.IsNetworkReachable()) co_return;
    const std::string now = ToJson(WhoThePlayerIs());
    // Stored before the wait, so that a second event with the same data sends nothing while the
    // first call is still under way.
    if (std::exchange(told, now) == now) co_return;
    const ServerResponse<UserInfo> answer = co_await UpdateAccountAsync();
    // A failure clears told, which lets the next event send again, but only while told still holds
    // this call's text; otherwise a newer change has taken over and must not be forgotten.
    if (answer.IsSuccess()) toldAs = answer.ResponseMessage.Id;
    else if (told == now) told.clear();
}

UpdateUserPayload GameServerConnectionProvider::WhoThePlayerIs() {
    std::u32string name = ToLetters(profile.UserName());
    // Cuts whole letters, as cutting the UTF-8 text could split one. The minimum keeps resize from
    // padding a shorter name with zeros.
    name.resize(std::min<std::size_t>(name.size(), NameHandlerHelper::LongestUserName));   // an old save may have a longer one
    return {ToUtf8(name), ProfileAvatarsUtils::GetJson(profile.CreateAvatarInfo()), std::string(LanguageCode(texts.Language()))};
}

// The server's side.

static constexpr std::size_t longestAvatar = 500, longestLanguage = 20;   // bytes
static constexpr int mostChangesInAnHour = 100;

// Reads the row anew, so an update is answered with what the table now holds. CustomId stays
// empty.
static UserInfo InfoOf(ServerPlayer& caller) {
    const auto [name, avatar, language] =
        *caller.world.First<std::string, std::string, std::string>("SELECT name, avatar, language FROM player WHERE id = ?", caller.id);
    return {.Id = caller.id, .DisplayName = name, .AvatarUrl = avatar, .LangTag = language};
}

static const ServerAnswer getUser("common_get_user", [](ServerPlayer& caller) { return InfoOf(caller); });

static const ServerAnswer updateUser("common_update_user", [](ServerPlayer& caller, const UpdateUserPayload& asked) {
    CheckPace(caller, "common_update_user", mostChangesInAnHour, 3600);
    CheckTyped(asked.DisplayName, NameHandlerHelper::LongestUserName);
    if (!asked.DisplayName.empty() && NameHandlerHelper::IsBlank(asked.DisplayName))   // who has none yet gets an invented one
        throw RpcException(RpcStatus::InvalidArgument, "nobody could read that name");
    if (asked.Avatar.size() > longestAvatar || asked.LangTag.size() > longestLanguage)
        throw RpcException(RpcStatus::InvalidArgument, "that is too long for a player");
    caller.world.Do("UPDATE player SET name = ?, avatar = ?, language = ? WHERE id = ?", asked.DisplayName, asked.Avatar, asked.LangTag,
                    caller.id);
    return InfoOf(caller);
});

}
