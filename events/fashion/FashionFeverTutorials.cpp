/*
 * Leads the player through the event's lobby in short lessons, each with its own condition and a
 * flag in the saved event data that keeps it from coming twice. The base class asks for the common
 * conditions and does the saving; a derived lesson adds its own moment and its steps. A step that
 * returns false ends the lesson at once, so where a flag is set decides what is repeated next
 * time. Some lessons hand control back to the player while presents are given out, then take it
 * again.
 */
#include "core/IStateProvider.h"
#include "core/SceneSingleton.h"
#include "core/events/StateEvents.h"
#include "events/fashion/FashionFeverDailyQuestsModel.h"
#include "events/fashion/FashionFeverShopWindow.h"
#include "events/fashion/FashionFeverTasksWindow.h"
#include "events/fashion/FashionFeverWindows.h"
#include "messages/FashionFeverProfileData.h"
#include "messages/PlayerState.h"
#include "messages/WardrobeState.h"
#include "meta/lessons/Lesson.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "meta/schedule/LiveEventActivities.h"
#include "people/wardrobe/Wardrobe.h"
#include "people/wardrobe/WardrobeLesson.h"
#include "ui/lobby/MainMenuController.h"
#include "ui/lobby/PlayButtonWidget.h"

namespace velmora {

namespace {

const std::string texts = "Tutorials/FashionFever_001/Tutorials/";

/// Teaches something in the event's lobby, once. Whoever leaves it begins anew.
class FashionFeverTutorial : public LiveEventActivity {
protected:
    explicit FashionFeverTutorial(std::string id) : id(std::move(id)) {}

    // The lesson's own condition is asked last, so IsItsTime can rely on a running event, a
    // current hotel and a lesson not yet done.
    bool IsDue() const final { return event->IsRunning() && event->CurrentHotel() >= 0 && !Flag(id) && IsItsTime(); }
    virtual bool IsItsTime() const = 0;
    LiveEvent& Event() const override { return *event; }

    bool Flag(const std::string& name) const {
        // A flag that was never saved counts as false.
        const bool* flag = event->Saved().tutors.Find(name);
        return flag && *flag;
    }
    void SetFlag(const std::string& name) {
        event->Saved().tutors[name] = true;
        StateChangedEvent::Fire();
    }
    void Finish(Lesson& lesson) {
        // Marked as done before the lesson ends, unlike in the lessons that set their flag halfway
        // and call End themselves.
        SetFlag(id);
        lesson.End();
    }
    /// A present that was taken has a window of its own. It may also bring one of today's chests.
    Task<> AwaitPresents() {
        // Without this pause the tests below could pass before the bar or an award window has
        // begun.
        co_await RealSeconds(0.5);
        co_await Until([this] {
            const Ref<WindowController> open = windows.TryGetOpenedWindow<FashionFeverTasksWindow>();
            // A closed tasks window counts as finished, or the lesson would wait for a bar that
            // nobody sees. The cast holds because that very type was asked for.
            return !open || !static_cast<FashionFeverTasksWindow&>(*open).IsReplaying();
        });
        co_await awards->AwaitRewardingCompleted();
    }
    Task<> CloseTasks() {
        // Hiding may take a while, and the next step needs the lobby to be free.
        windows.HideAllWindows();
        co_await Until([this] { return windows.IsFree(); });
    }

    const std::string id;
    Lazy<FashionFeverModel> event = Inject();
    Lazy<FashionFeverDailyQuestsModel> tasks = Inject();
    Lazy<FashionFeverDailyQuestsMilestonesModel> chests = Inject();
    Lazy<GivingOutAwardsController> awards = Inject();
};

LessonStep Bellboy(std::string says, std::vector<LessonPlace> at = {}, LessonTap tap = LessonTap::Anywhere) {
    // Callers give only the end of the text's key; the common beginning is put before it here.
    return {.says = texts + says, .at = std::move(at), .who = TalkerPortrait::Riruzo, .stands = TalkerAnchor::BottomRight, .tap = tap};
}

LessonStep Hostess(std::string says, std::vector<LessonPlace> at = {}, LessonTap tap = LessonTap::Anywhere) {
    return {.says = texts + says, .at = std::move(at), .who = TalkerPortrait::Elizabeth, .tap = tap};
}

LessonStep In(WindowType window, LessonStep step) {
    // Ties the step to a window, for places such as buttons that aren't in the lobby itself.
    step.window = window;
    return step;
}

/// What all this is: at length in the first season, in a few words in each later one.
class FashionFeverStartTutorPartTwo : public FashionFeverTutorial {
public:
    FashionFeverStartTutorPartTwo() : FashionFeverTutorial("fashion_fever_starting_tutor_completed_in_current_event") {}

private:
    static constexpr const char* Once = "fashion_fever_starting_tutor_completed_once";
    bool IsItsTime() const override { return true; }
    Task<> Show() override {
        // Read before Once is set below, since the second half still has to know which version is
        // running.
        const bool isFirst = !Flag(Once);
        Lesson lesson("fashion_fever_starting_tutor");
        // Only the long version has this opening step. The steps after it are common to both.
        if (isFirst && !co_await lesson.Step(Bellboy("Start/Bellboy_2"))) co_return;
        if (!co_await lesson.Play({Hostess("Start/Hostess_1", {"FashionFeverProgressBar"}),
                                   Bellboy("Start/Bellboy_3", {"FashionFeverDailyQuestWidgetButton"}, LessonTap::OnIt),
                                   In(windowType<FashionFeverTasksWindow>, Hostess("Start/Hostess_2")), Bellboy("Start/Bellboy_4")}))
            co_return;
        co_await CloseTasks();
        // Both flags are set before the rules open. Whoever leaves while reading them isn't taken
        // through the steps again.
        SetFlag(Once);
        SetFlag(id);
        if (isFirst) {
            // The rules are for the player to read and close, so the lesson lets go of the
            // controls until the window is done.
            lesson.LetPlayerAct(true);
            co_await windows.ShowWindowCoroutine<FashionFeverRulesWindow>("fashion_fever_tutor");
            lesson.LetPlayerAct(false);
            // The lobby may be gone after the wait, and the last step points at a button in it.
            if (lobby) co_await lesson.Step({.at = {lobby->PlayButtonWidget()->node->FindNode("playButton")}, .isLast = true});
        }
        lesson.End();
    }
    SceneSingleton<MainMenuController> lobby;
};

/// The first task pays something to wear.
class FashionFeverShowWardrobeTutorial : public FashionFeverTutorial {
public:
    FashionFeverShowWardrobeTutorial() : FashionFeverTutorial("fashion_fever_wardrobe_tutor") {}

private:
    bool IsItsTime() const override {
        const FashionTaskSlot first = tasks->At(0, 0);
        // isDue is tested first, so the task is read only in a place that has a finished one.
        return first.isDue && first.task->questId == "WinFirstLvl";
    }
    Task<> Show() override {
        Lesson lesson(id);
        windows.ShowWindow<FashionFeverTasksWindow>("fashion_fever_tutor", 0);
        LessonStep take =
            In(windowType<FashionFeverTasksWindow>, {.says = texts + "Wardrobe/Wan_1", .at = {"takeButton"}, .who = TalkerPortrait::Vud});
        // If the player leaves here, the flag isn't set and the lesson can come back, as long as
        // the task is still due.
        if (!co_await lesson.Step(std::move(take))) co_return;
        lesson.LetPlayerAct(true);
        co_await AwaitPresents();
        lesson.LetPlayerAct(false);
        co_await CloseTasks();
        // The reward is taken by now and the condition wouldn't hold again, so the lesson counts
        // as done even if the wardrobe part is left.
        SetFlag(id);
        const auto& saved = state.State().wardrobe;
        // The wardrobe is taught only where it is active and its separate lesson hasn't been
        // shown. Otherwise the lesson ends with the present.
        if (wardrobe->IsFeatureActive() && !(saved && saved->isSeparateTutorShown)) {
            wardrobe->SetUnlocked(true);
            if (!co_await lesson.Play(TeachWardrobe())) co_return;
        }
        lesson.End();
    }
    IStateProvider& state = Inject();
    Lazy<Wardrobe> wardrobe = Inject();
};

/// Thimbles are for the shop. Who has left it after taking them goes on there.
class FashionFeverShopTutorial : public FashionFeverTutorial {
public:
    FashionFeverShopTutorial() : FashionFeverTutorial("fashion_fever_tutor_shop") {}

private:
    // A second flag beside the lesson's own, for the stretch between taking the reward and
    // visiting the shop.
    static constexpr const char* HasTaken = "fashion_fever_tutor_shop_reward";
    struct Due {
        int hotel = -1, slot = -1;
    };
    // Goes through the open hotels in order and returns the first due task; -1 in both fields
    // means that there is none.
    Due FindDue() const {
        for (int hotel = 0; hotel < event->OpenHotelsCount(); ++hotel)
            for (int slot = 0; slot < tasks->SlotsCount(); ++slot)
                if (tasks->At(hotel, slot).isDue) return {hotel, slot};
        return {};
    }
    // Taking the reward can use up the only due task. HasTaken then stands in for it, or a lesson
    // broken off after that point couldn't go on.
    bool IsItsTime() const override { return chests->Score() >= 2 && (Flag(HasTaken) || FindDue().hotel >= 0); }
    Task<> Show() override {
        Lesson lesson(id);
        if (!Flag(HasTaken)) {
            // The order is that of the slots: slot 1 leads to the normal button. The clamp below
            // keeps the index within the three names.
            static constexpr const char* takeButtons[] = {"easy/takeButton", "normal/takeButton", "hard/takeButton"};
            const Due due = FindDue();
            windows.ShowWindow<FashionFeverTasksWindow>("fashion_fever_tutor", due.hotel);
            LessonStep take = Bellboy("Daily/Bellboy_1", {takeButtons[std::clamp(due.slot, 0, 2)]}, LessonTap::OnIt);
            take.stands = TalkerAnchor::BottomLeft;   // the buttons are at the right
            if (!co_await lesson.Step(In(windowType<FashionFeverTasksWindow>, std::move(take)))) co_return;
            // Set as soon as the step is through, before the waits, so that leaving during the
            // presents skips this part next time.
            SetFlag(HasTaken);
            lesson.LetPlayerAct(true);
            co_await AwaitPresents();
            lesson.LetPlayerAct(false);
            const bool isOpen = windows.IsWindowOpened<FashionFeverTasksWindow>();   // or he has closed it by himself
            if (isOpen && !co_await lesson.Step(Bellboy("Daily/Bellboy_2", {"CloseButton"}, LessonTap::OnIt))) co_return;
            co_await CloseTasks();
        }
        // Both ways meet here, with the lobby in front. The tap on the shop's button has to open
        // the window that the second step is tied to.
        if (!co_await lesson.Play({Bellboy("Daily/Bellboy_3", {"FashionFeverShopButton"}, LessonTap::OnIt),
                                   In(windowType<FashionFeverShopWindow>, Bellboy("Daily/Bellboy_4"))}))
            co_return;
        Finish(lesson);
    }
};

/// How to get there.
class FashionFeverOpenSecondHotelTutorial : public FashionFeverTutorial {
public:
    FashionFeverOpenSecondHotelTutorial() : FashionFeverTutorial("fashion_fever_tutor_open_second_hotel") {}

private:
    // Waits until the first hotel's reward was received, and doesn't come up if the player has
    // found the way to the second alone.
    bool IsItsTime() const override { return event->IsHotelOpen(1) && event->IsReceived(0) && event->CurrentHotel() != 1; }
    Task<> Show() override {
        Lesson lesson(id);
        if (!co_await lesson.Step(Hostess("HotelOpen/Hostess_1", {"FashionFeverDailyQuestWidgetButton"}))) co_return;
        windows.ShowWindow<FashionFeverTasksWindow>("fashion_fever_tutor", 1);
        LessonStep go = In(windowType<FashionFeverTasksWindow>, Hostess("HotelOpen/Hostess_2", {"openHotelButton"}, LessonTap::OnIt));
        go.isLast = true;
        SetFlag(id);   // the next house has a lobby of its own
        co_await lesson.Step(std::move(go));
    }
};

/// What is special about a house that the player sees for the first time.
class FashionFeverNewHotelTutorial : public FashionFeverTutorial {
protected:
    FashionFeverNewHotelTutorial(std::string id, int hotel, std::string says)
        : FashionFeverTutorial(std::move(id)), hotel(hotel), says(std::move(says)) {}

private:
    // Looks at the reward of the hotel before, so `hotel` has to be at least 1.
    bool IsItsTime() const override { return event->IsHotelOpen(hotel) && event->IsReceived(hotel - 1) && IsThere(); }
    virtual bool IsThere() const { return event->CurrentHotel() == hotel; }
    Task<> Show() override {
        Lesson lesson(id);
        // Leaving the step sets no flag, and the same words come again next time.
        if (co_await lesson.Step(Hostess(says))) Finish(lesson);
    }
    const int hotel;
    const std::string says;
};
struct FashionFeverSecondHotelTutorial : FashionFeverNewHotelTutorial {
    FashionFeverSecondHotelTutorial() : FashionFeverNewHotelTutorial("fashion_fever_tutor_second_hotel", 1, "HotelOpen/Hostess_3") {}
};
struct FashionFeverOpenThirdHotelTutorial : FashionFeverNewHotelTutorial {
    FashionFeverOpenThirdHotelTutorial()
        : FashionFeverNewHotelTutorial("fashion_fever_tutor_open_third_hotel", 2, "HotelOpen_1/Hostess_1") {}
    // Drops the demand to be in that hotel: this lesson can come up in whichever hotel the player
    // is when the third one opens.
    bool IsThere() const override { return true; }
};

// FashionFeverNewHotelTutorial isn't named here, as only the two structs above give it a hotel and
// a text. A new lesson has to be added to this list.
const LobbySteps<FashionFeverStartTutorPartTwo, FashionFeverShowWardrobeTutorial, FashionFeverShopTutorial,
                 FashionFeverOpenSecondHotelTutorial, FashionFeverSecondHotelTutorial, FashionFeverOpenThirdHotelTutorial>
    lessons;
}

}
