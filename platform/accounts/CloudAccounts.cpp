/*
 * Signs the player in to outside accounts, and tells the game and the statistics how it went.
 * TryLogin starts LogIn, which has Ask put the question to the service and then settles the id,
 * the remembered sign-in and the status. The status decides whether somebody is signed in now,
 * while the key in the preferences only records it for later starts. The social accounts exclude
 * each other: a successful sign-in to one signs out the rest.
 */
#include "platform/accounts/CloudAccounts.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "engine/Log.h"
#include "engine/file/Preferences.h"
#include "engine/object/Container.h"
#include "engine/task/TaskGroup.h"
#include "messages/DownloadState.h"
#include "messages/PlayerState.h"
#include "messages/SocialStateApple.h"
#include "messages/SocialStateFacebook.h"
#include "messages/SocialStateGooglePlay.h"
#include "messages/UserInfo.h"
#include "ui/windows/InterfaceBlocker.h"
#include <optional>
#include <stdexcept>

namespace velmora {

static const Installer cloudAccountsInstaller("CloudAccounts", [](Container& c) { c.Single<CloudAccounts>(); });

static constexpr double mostPatience = 60;   // real seconds for one sign-in

using enum AuthenticateStatus;

// Start and logout are told alone. Any other end is told as Social_LoginEnded first, then as
// success or failure.
template <class LoggedIn, class LoggedOut> static void TellSocial(AuthenticateStatus status) {
    if (status == InProgress) return EventManager::Fire(Social_LoginStart());
    if (status == Logout) return EventManager::Fire(LoggedOut());
    EventManager::Fire(Social_LoginEnded());
    if (status == Success) EventManager::Fire(LoggedIn());
    else EventManager::Fire(Social_LoginFailed());
}

// Their order is that of List. The accounts keep references to these entries, so they have to be
// static.
static constexpr CloudAccount::Kind kinds[] = {
    {"GameServices", "game_services_android", "GP_", "getByFbId",
     [](PlayerState& s) -> std::string& { return s.socialGooglePlay.OrNew().currentUser.OrNew().gpsId; },
     [](AuthenticateStatus status) { EventManager::Fire(GameServicesAuthStatusChanged{status}); }, false},
    {"Facebook", "facebook", "", "getByFbId",
     [](PlayerState& s) -> std::string& { return s.socialFacebook.OrNew().currentUser.OrNew().facebookId; },
     &TellSocial<Social_FacebookLogin, Social_FacebookLogout>, true},
    {"Apple", "apple", "", "getByAppleId", [](PlayerState& s) -> std::string& { return s.socialApple.OrNew().currentUser.OrNew().appleId; },
     &TellSocial<Social_AppleLogin, Social_AppleLogout>, true},
};

bool CloudAccount::WasLogged() const { return preferences.Has(WasLoggedKey()); }

Task<bool> CloudAccount::TryLogin(std::string source, bool isSilent) {
    if (!IsAvailable()) co_return false;
    if (!IsLogged()) {
        // A call during a sign-in joins it, and its own source and isSilent are left unused. Both
        // callers then go by the status.
        if (running.IsDone()) running = LogIn(std::move(source), isSilent);
        co_await running;
    }
    co_return IsLogged();
}

Task<> CloudAccount::LogIn(std::string source, bool isSilent) {
    // Lives in the coroutine, so it is held until the sign-in ends, whether in failure or success.
    // A silent one does not block at all.
    std::optional<InterfaceBlocker> blocker;
    if (!isSilent) blocker.emplace();
    SetStatus(InProgress);
    all.TellStep(*this, "Started");
    const std::optional<std::string> answer = co_await Ask(isSilent);
    if (answer && answer->empty()) preferences.Delete(WasLoggedKey());   // a network that is away signs nobody out
    id = answer.value_or("");
    if (id.empty()) co_return SetStatus(Failed);
    // With the prefix GP_, 42 becomes GP_42 and GP_42 stays as it is; an empty prefix fits every
    // id and adds nothing.
    if (!id.starts_with(kind.prefix)) id.insert(0, kind.prefix);
    preferences.SetInt(WasLoggedKey(), 1);
    all.TellStep(*this, "Completed");
    // The others leave before this one tells its success, so listeners do not find two social
    // accounts signed in at once.
    if (kind.isSocial) all.LogOutSocial(this);
    if (!isSilent || !kind.isSocial) all.TellSignUp(*this, source);
    SetStatus(Success);
}

Task<std::optional<std::string>> CloudAccount::Ask(bool isSilent) {
    std::optional<std::string> known;
    std::string problem = "User cancelled login";
    try {
        Task<std::string> answer = service->LogIn(isSilent);
        // InTime tells whether the answer came within the 60 seconds, and the second co_await
        // takes it. An exception or a timeout leaves known without a value, while a refusal leaves
        // it present but empty, a difference on which LogIn relies.
        if (co_await InTime(answer, mostPatience)) known = co_await answer;
        else problem = "There was no answer in time";
        if (known && !known->empty()) co_return known;
    } catch (const std::exception& error) { problem = error.what(); }
    Log::Warning("Nobody has signed in to {0}: {1}", kind.name, problem);
    all.TellStep(*this, "Failed", {{"message", problem}});
    co_return known;
}

void CloudAccount::TryLogout() {
    if (!IsLogged()) return;
    service->LogOut();
    preferences.Delete(WasLoggedKey());
    id.clear();
    SetStatus(Logout);
}

Task<std::string> CloudAccount::GetPicture() {
    if (!IsLogged()) co_return "";
    co_return co_await service->GetPicture();
}

void CloudAccount::SetStatus(AuthenticateStatus next) {
    // Set before telling, so that whoever hears of it already reads the new status.
    status = next;
    kind.tell(next);
}

CloudAccounts::CloudAccounts() {
    for (const CloudAccount::Kind& kind : kinds) {
        // Stays null when no service belongs to this account, which is then listed but not
        // available.
        ILoginService* itsOwn = nullptr;
        for (ILoginService& service : services)
            if (service.Account() == kind.name) itsOwn = &service;
        accounts.push_back(Make<CloudAccount>(*this, kind, itsOwn));
    }
}

CloudAccount& CloudAccounts::operator[](std::string_view name) const {
    for (const Owned<CloudAccount>& account : accounts)
        if (account->kind.name == name) return *account;
    throw std::out_of_range("There is no account " + std::string(name));
}

void CloudAccounts::LogOutSocial(const CloudAccount* except) {
    for (const Owned<CloudAccount>& account : accounts)
        if (account->kind.isSocial && &*account != except) account->TryLogout();
}

void CloudAccounts::TellStep(const CloudAccount& account, std::string_view step, EventParameters parameters) {
    if (account.kind.isSocial) analytics->SendEvent(Format("{0}Login_{1}", account.kind.name, step), std::move(parameters));
}

/// Whoever has had his present for signing in comes back.
void CloudAccounts::TellSignUp(const CloudAccount& account, const std::string& source) {
    const auto& saved = state->State().download;
    // A save without the download part counts as one whose present is still to come. sign_up goes
    // out either way; only the second event differs.
    const bool isRegistration = !saved || !saved->loginRewardClaimed;
    analytics->SendEvent("sign_up", {{"method", account.kind.signUpMethod}, {"source", source}});
    if (isRegistration) analytics->SendEventTo({AnalyticsAdapterType::AdMediation}, "sign_up");
    else analytics->SendEvent("login");
}

}
