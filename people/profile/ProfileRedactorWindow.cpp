/*
 * Shows the name and a scrolling list of avatars, and passes each choice on to ProfileController,
 * which holds it until it is saved. Setup builds the list and Fill dresses each button from it, so
 * a tap needs only ChoseAvatar and a refresh to move the selection. Save must come before the
 * window goes, because OnDisable discards whatever is still being tried on.
 */
#include "people/profile/ProfileRedactorWindow.h"
#include "core/EventManager.h"
#include "core/events/AccountEvents.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollList.h"
#include "engine/ui/Text.h"
#include "meta/lessons/Lesson.h"
#include "people/profile/EnterUserNameWindow.h"
#include "people/profile/IconAvatarDataProvider.h"
#include "people/profile/PgsSocialAvatarController.h"
#include "people/profile/ProfileAvatarButton.h"
#include "people/profile/ProfileController.h"
#include "state/configs/ApplicationConfig.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>
#include <tuple>

namespace velmora {

static const WindowClass<ProfileRedactorWindow> profileWindow;

void ProfileRedactorWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(infiniteScroll, profileAvatarButton, saveProfileWindowButton, enterUserNameButton, userNameField));
}

bool ProfileRedactorWindow::IsReached(const IconProfileData& icon) const { return progress.IsLevelReached(icon.TechLvl, "Core"); }

std::vector<IconProfileData> ProfileRedactorWindow::EnabledIcons() {
    std::vector<const IconProfileData*> icons;
    for (const IconProfileData& icon : iconDataSet.DataSet().iconProfileMetaDatas)
        if (icon.Enable && avatarDataProvider.CheckAvatarIdExists(icon.Name) && profile.IsAvatarBought(icon)) icons.push_back(&icon);
    // False sorts before true, so a reached icon with priority 5 stands before a locked one with
    // priority 1. The address comes last because this sort is not stable: equal priorities then
    // keep the order in which the icons lie in memory.
    std::ranges::sort(icons, {}, [this](const IconProfileData* icon) { return std::tuple(!IsReached(*icon), icon->Priority, icon); });
    std::vector<IconProfileData> inOrder;
    // His own picture stands outside the sorting, always first, and is missing from the list while
    // there is none.
    if (const std::string own(IconAvatarDataProvider::OwnPictureId); avatarDataProvider.CheckAvatarIdExists(own))
        inOrder.push_back({.Name = own, .TechLvl = {0, 0, 0}});
    for (const IconProfileData* icon : icons) inOrder.push_back(*icon);
    return inOrder;
}

/// He may have won a face since it was last open.
void ProfileRedactorWindow::Setup() {
    // The list must be renewed before Show, which takes its size and later reads it by index
    // through the member, not through a copy.
    enabledIconConfigs = EnabledIcons();
    infiniteScroll->Show<ProfileAvatarButton>(int(enabledIconConfigs.size()), *profileAvatarButton,
                                              [this](ProfileAvatarButton& copy, int index) { Fill(copy, enabledIconConfigs[index]); });
    ShowName();
}

void ProfileRedactorWindow::Fill(ProfileAvatarButton& button, const IconProfileData& icon) {
    using enum ProfileAvatarButton::IconButtonState;
    // Selected is asked first, so the face he has on is never drawn as locked, whatever its level.
    button.Set(icon, icon.Name == profile.AvatarId() ? Selected : IsReached(icon) ? Default : Locked, profile.IsNewAvatar(icon.Name));
    Listen<&ProfileRedactorWindow::Select>(button.OnSelect);
}

void ProfileRedactorWindow::OnEnable() {
    Listen<&ProfileRedactorWindow::Save>(saveProfileWindowButton->OnClick);
    Listen<&ProfileRedactorWindow::EnterName>(enterUserNameButton->OnClick);
    Listen<Profile_UserNameChanged, &ProfileRedactorWindow::ShowName>();
    // Pictures may become ready while the window is open, and EnabledIcons leaves out those that
    // are not, so the list is built again.
    Listen<&ProfileRedactorWindow::Setup>(avatarDataProvider.OnFeatureReady);
    Run(ScrollToNewIcon());
    ownPicture.TryFetchAvatar();
}

void ProfileRedactorWindow::HandleWindowShown() {
    if (!profile.IsTutorShown() && !ScreenLock::IsAny()) Run(Teach());   // another lesson may have led here
}

/// To whoever opens it for the first time.
Task<> ProfileRedactorWindow::Teach() {
    Lesson lesson("profile_widget");
    const auto says = [](int number, LessonPlace at, TalkerAnchor stands = TalkerAnchor::BottomLeft) {
        return LessonStep{.says = Format("Profile/ProfileTutor/Hostess/{0}", number),
                          .at = {std::move(at)},
                          .stands = stands,
                          .tap = LessonTap::Anywhere};
    };
    // A step that answers false leaves before TutorIsComplete, so the lesson starts again the next
    // time the window is shown.
    if (!co_await lesson.Step(says(2, enterUserNameButton->node))) co_return;
    Sequence allFaces;   // there and back
    const float end = infiniteScroll->ScrollOf(infiniteScroll->Count() - 1);
    // From where the list stands to its last face and back to the start, 1.3 seconds each way.
    // Nobody waits for it, so the Hostess goes on talking meanwhile.
    for (const float place : {end, 0.f}) allFaces.Append(Tween::To(&*infiniteScroll->node, infiniteScroll->Scrolled(), place, 1.3f));
    allFaces.Play();
    if (!co_await lesson.Play({says(3, infiniteScroll->node), says(4, saveProfileWindowButton->node, TalkerAnchor::Left)})) co_return;
    profile.TutorIsComplete();
    lesson.End();
}

/// However he leaves, what he did not save is gone, and he has seen what was new.
void ProfileRedactorWindow::OnDisable() {
    EventManager::Fire(Profile_DiscardChanges{});
    // The marks go only now, as the badges and ScrollToNewIcon need them while the window is open.
    profile.NewAvatarsWatched();
}

Task<> ProfileRedactorWindow::ScrollToNewIcon() {
    auto isNew = [this](const IconProfileData& icon) { return profile.IsNewAvatar(icon.Name); };
    // Searches from the back, so of several new faces it finds the one that stands last in the
    // list.
    const auto newest = std::ranges::find_if(enabledIconConfigs.rbegin(), enabledIconConfigs.rend(), isNew);
    if (newest == enabledIconConfigs.rend()) co_return;
    // Turns the reverse iterator into a forward index: with 10 faces and the hit at index 7, rend
    // is 8 steps away, and 8 - 1 = 7.
    const int index = int(enabledIconConfigs.rend() - newest) - 1;
    co_await RealSeconds(0.2f);
    const Vec2 before = infiniteScroll->node->scroll;
    infiniteScroll->ScrollTo(index);
    // ScrollTo jumps at once. The exchange reads where it landed and puts the old place back
    // before a frame can show the jump, and the tween then covers the way between them.
    const Vec2 place = std::exchange(infiniteScroll->node->scroll, before);
    Tween::To(&*infiniteScroll->node, infiniteScroll->node->scroll, place, 0.7f).Play();
}

void ProfileRedactorWindow::Select(const std::string& id) {
    profile.ChoseAvatar(id);
    infiniteScroll->Refresh();
}

void ProfileRedactorWindow::ShowName() { userNameField->SetText(profile.UserName()); }
void ProfileRedactorWindow::EnterName() { windows.ShowWindow<EnterUserNameWindow>("profile"); }

void ProfileRedactorWindow::Save() {
    // Has to come before Hide: closing discards the face being tried on, and SaveChanges has by
    // then stored it and emptied triedOn.
    profile.SaveChanges();
    Hide();
}

}
