#pragma once
#include "engine/asset/Texts.h"
#include "platform/cloud/SaveInfo.h"
#include "ui/windows/AgreeWindowBase.h"

namespace velmora {

class ActualCoinIconProvider;
class DownloadController;
class Image;
class InputField;
class Text;

/// One of two hotels: its picture, how far it has come, and the button that keeps it.
class SaveInfoView : public Component {
public:
    void Describe(Fields& f) override;
    void UpdateInfo(const SaveInfo& info, bool isServer);

    Ref<Button> applyButton;

private:
    Ref<Text> sourceText, timeLabel, locName, lastHotelLevelCompletedCount, openHotelsCount, lastRegionCoinsCount, crystalsCount;
    Ref<Image> hotelPreviewImage, regionCoinsIcon;
    Ref<Node> localIcon, serverIcon;
    ActualCoinIconProvider& coins = Inject();
    Texts& texts = Inject();
};

/// Which hotel do you want to keep? It can't be closed without an answer.
class ConflictWindow : public WindowController {
public:
    void Setup(SaveInfo ours, SaveInfo theirs);
    void Describe(Fields& f) override;
    std::function<void()> CreateCommand() override { return {}; }

protected:
    void OnEnable() override;

private:
    void ResolveOurs();
    void ResolveTheirs();
    void Confirm(void (DownloadController::*resolve)(), std::string lost);

    Ref<SaveInfoView> localView, serverView;
    Ref<Text> text;
    DownloadController& cloud = Inject();
    WindowManager& windows = Inject();
};

/// The other hotel is gone afterwards, so it says which, and the answer counts when five digits were typed.
class ConfirmConflictWindow : public WindowController {
public:
    void Setup(std::function<void()> act, std::string lost);
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void CheckCode();
    void OnConfirm();

    Ref<InputField> input;
    Ref<Button> confirmBtn;
    Ref<Text> text;
    std::string code;
    std::function<void()> callback;
    Texts& texts = Inject();
};

/// The hotel on this device and the one in the cloud are the same again.
class SuccessSyncWindow : public AgreeWindowBase {};

/// What is in the cloud could not be used, and why. The hotel on this device stays as it is.
class ProgressSyncFailedWindow : public AgreeWindowBase {
public:
    void Setup(std::string reason, TextParameters parameters = {});
    void Describe(Fields& f) override;

private:
    Ref<Text> text;
};

}
