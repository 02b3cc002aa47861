/*
 * Declares the window for the player's name and avatar. It owns nothing but the ordered list of
 * icons and its controls; name, chosen face and marks for new ones are read from ProfileController
 * each time they are drawn.
 */
#pragma once
#include "people/profile/IconConfigDataSet.h"
#include "ui/windows/WindowController.h"

namespace velmora {

template <class T> class ApplicationConfig;
class IconAvatarDataProvider;
class PgsSocialAvatarController;
class ProfileAvatarButton;
class ProfileController;
class ProgressControllerFacade;
class ScrollList;
class Text;
struct Profile_UserNameChanged;

/// The player's name, and the faces that he can try on. Only the save button keeps one.
class ProfileRedactorWindow : public WindowController {
public:
    // May run again while the window is open; it replaces the whole list.
    void Setup();
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    void OnDisable() override;
    void HandleWindowShown() override;

private:
    // Returns copies, so the list does not hang on the config's own storage.
    std::vector<IconProfileData> EnabledIcons();
    bool IsReached(const IconProfileData& icon) const;
    void Fill(ProfileAvatarButton& button, const IconProfileData& icon);
    void Select(const std::string& id);
    void ShowName();
    void EnterName();
    void Save();
    Task<> ScrollToNewIcon();
    Task<> Teach();

    std::vector<IconProfileData> enabledIconConfigs;   // in the order in which they stand
    Ref<ScrollList> infiniteScroll;
    // The pattern from which the list makes its buttons; Fill gets the copies.
    Ref<ProfileAvatarButton> profileAvatarButton;
    Ref<Button> saveProfileWindowButton, enterUserNameButton;
    Ref<Text> userNameField;

    ApplicationConfig<IconConfigDataSet>& iconDataSet = Inject();
    IconAvatarDataProvider& avatarDataProvider = Inject();
    ProgressControllerFacade& progress = Inject();
    PgsSocialAvatarController& ownPicture = Inject();
    ProfileController& profile = Inject();
    WindowManager& windows = Inject();
};

}
