/*
 * Declares the window that founds a union or edits the current one, together with the widget used
 * for its two kinds of choice, emblem and hotel. A widget reports a tap by its number alone, and
 * the window keeps the matching lists of icons and levels for looking that number up. Setup takes
 * the mode, and one window serves both modes.
 */
#pragma once
#include "state/progress/LevelIdUtils.h"
#include "ui/widgets/ServerPress.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class AntimatFilter;
class HotelLocationInfosFacade;
class Image;
class InputField;
class ProgressControllerFacade;
class ScrollList;
class Text;
class Toggle;
class UnionController;

/// Something to choose, with a picture: an emblem, or a hotel with its name.
class UnionChoiceWidget : public Component {
public:
    void Describe(Fields& f) override;
    void Show(const std::string& picture, const std::string& nameTerm, int itsIndex, bool isChosen);
    CallbackList<int> OnChoose;

protected:
    void OnCreate() override;

private:
    // Sends the number held at the moment of the tap. A listener must therefore look it up in the
    // same list the row was filled from.
    void Tap() { OnChoose(index); }
    int index = 0;
    Ref<Image> icon;
    Ref<Text> nameText;
    Ref<Node> highlight;
};

/// Founds a union, or lets its leader change how it looks and who may come in.
class CreateUnionWindow : public WindowController {
public:
    void Setup(bool isEditing);
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void ShowChoices();
    void ChooseIcon(int index);
    void ChooseHotel(int index);
    // Compares hotels and not levels, so two different levels of one hotel count as the same
    // choice.
    bool IsMinHotel(LevelId level) const { return LevelIdUtils::HotelOf(level) == LevelIdUtils::HotelOf(minLevel); }
    Task<> ScrollToChosen();
    void Validate();
    void ShowWarning(const Ref<Node>& warning, bool isShown);
    bool IsChanged() const;
    // The task is dropped here: the click returns without waiting for Save or learning how it
    // ended.
    void OnCreateButton() { Save(); }
    Task<> Save();
    Task<bool> Send();

    bool isEditingCurrentUnion = false, isInputOk = false;
    std::string currentAvatarId;
    LevelId minLevel;
    std::vector<std::string> icons;
    std::vector<LevelId> hotelLevels;   // the player's, the first level of each
    Ref<Image> avatar;
    Ref<InputField> nameField, descriptionField;
    Ref<Node> nameWarning, descriptionWarning;
    Ref<Toggle> typeToggle;
    Ref<ScrollList> iconList, hotelList;
    Ref<UnionChoiceWidget> iconItem, hotelItem;
    Ref<Button> createButton;
    Ref<Text> title, createButtonText, priceText;

    ServerPress press;
    AntimatFilter& filter = Inject();
    HotelLocationInfosFacade& hotels = Inject();
    ProgressControllerFacade& progress = Inject();
    ToastNotificationsModel& toasts = Inject();
    UnionController& unions = Inject();
};

}
