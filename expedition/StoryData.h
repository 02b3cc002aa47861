#pragma once
#include "core/kinds/WindowType.h"
#include "engine/record/Fields.h"

namespace velmora {

/// A resource as the events' files name it.
struct LocationResource {
    std::string id;
    void Describe(Fields& f) { f(FIELDS(id)); }
};

ENUM(StoryTriggerType, AlwaysFalseTrigger, LocationOpenTrigger, ObjectIdRevealTrigger, ObjectTagRevealTrigger, ObjectIdActionTrigger,
     ObjectTagActionTrigger, ObjectKeyActionTrigger, ResourceReceivedTrigger, AmountResourceInWalletTrigger, QuestStartTrigger,
     QuestEndTrigger, DialogStartTrigger, DialogEndTrigger, DialogNotShowedTrigger, WindowOpenTrigger);

/// What a trigger is about. Each type has some of these.
struct StoryTriggerValues {
    int Count_ = 1;   // so many of the things
    std::vector<std::uint64_t> Ids;
    std::string Tag, Key;
    velmora::LocationResource LocationResource;
    int InventoryAmount = 0, Amount = 0;
    bool IsTotalReceived = false;   // since the island was entered for the first time
    std::uint64_t QuestId_ = 0, DialogId_ = 0;
    WindowType Window_{};
    int ScoreAmount = 1;
    void Describe(Fields& f) {
        f(FIELDS(Count_, Ids, Tag, Key, LocationResource, InventoryAmount, Amount, IsTotalReceived, QuestId_, DialogId_, Window_,
                 ScoreAmount));
    }
};

struct StoryTrigger {
    StoryTriggerType Type{};
    StoryTriggerValues Values;
    std::string IconKey;
    void Describe(Fields& f) { f(FIELDS(Type, Values, IconKey)); }

    int Target() const;                             // so much fills it
    bool IsCounted() const;                         // as it comes in; else it holds as the island stands now
    bool IsSame(const StoryTrigger& other) const;   // but for the amount
};

/// One of them is enough; of a list of groups each must hold.
struct StoryTriggerGroup {
    std::vector<StoryTrigger> Datas;
    void Describe(Fields& f) { f(FIELDS(Datas)); }
};

/// All things of that tag get this look.
struct LookSwitch {
    std::string ObjectTag;
    int StateIndex = 0;
    void Describe(Fields& f) { f(FIELDS(ObjectTag, StateIndex)); }
};

struct StoryRow {
    std::string eventId, Group, Note;   // the note is the author's
    std::uint64_t Id = 0;
    std::int64_t AnalyticsId = 0;
    void Describe(Fields& f) { f(FIELDS(eventId, Group, Note, Id, AnalyticsId)); }
};

/// Something to do, which begins by itself and pays by itself.
struct IslandQuest : StoryRow {
    struct Present {
        LocationResource locationResource;
        int amount = 0;
        void Describe(Fields& f) { f(FIELDS(locationResource, amount)); }
    };
    std::string Message, IconKey;
    Present Reward;
    std::vector<StoryTriggerGroup> OpenTriggers;
    std::vector<StoryTrigger> ScoreTriggers;
    std::vector<LookSwitch> stateMapObjectViewSwitchDates;
    void Describe(Fields& f) {
        StoryRow::Describe(f);
        f(FIELDS(Message, IconKey, Reward, OpenTriggers, ScoreTriggers, stateMapObjectViewSwitchDates));
    }
};

/// Two people talk.
struct IslandDialog : StoryRow {
    struct Person {
        std::string Name, ImageKey;
        void Describe(Fields& f) { f(FIELDS(Name, ImageKey)); }
    };
    struct Line {
        int Talker = 1;   // 1 stands on the left, 2 on the right
        std::string Text, Emotion;
        void Describe(Fields& f) { f(FIELDS(Talker, Text, Emotion)); }
    };
    float StartDelay = 0;
    Person CharacterLeft, CharacterRight;
    std::vector<Line> Message;
    std::vector<StoryTriggerGroup> Triggers;
    std::vector<LookSwitch> stateMapObjectViewSwitchDates;
    void Describe(Fields& f) {
        StoryRow::Describe(f);
        f(FIELDS(StartDelay, CharacterLeft, CharacterRight, Message, Triggers, stateMapObjectViewSwitchDates));
    }
};

/// A task goes on from step to step. Each step that is done brings points, which the player takes.
struct IslandTask : StoryRow {
    struct Step {
        StoryTrigger Trigger;
        int Reward = 0;
        void Describe(Fields& f) { f(FIELDS(Trigger, Reward)); }
    };
    std::string Message;
    std::vector<Step> Steps;
    void Describe(Fields& f) {
        StoryRow::Describe(f);
        f(FIELDS(Message, Steps));
    }
};

}
