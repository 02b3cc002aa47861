#pragma once
#include "engine/object/Component.h"
#include "meta/ranking/LastShown.h"

namespace velmora {

class GivingOutAwardsController;
class PersonalRewardsModel;
class PrettyTimer;
class RewardedMilestonesProgressBarView;
class Text;

/// The road of presents in an event's lobby, one pack after another. It goes on from where the player last looked, pays what was
/// reached, and says so while each present is two. Its template is `widgets/PersonalRewardsBar`; a lobby step lets it `Play`.
class PersonalRewardsBar : public Component {
public:
    explicit PersonalRewardsBar(PersonalRewardsModel& presents) : presents(presents) {}
    void Describe(Fields& f) override;
    bool HasNews() const;
    Task<> Play();

protected:
    /// Where the data file has the score that it showed last.
    virtual LastShown<int>& Shown() const = 0;
    virtual void SaveShown() = 0;
    void OnEnable() override;
    void OnDisable() override { isPlaying = false; }

private:
    void Refresh();
    int LastTarget() const;
    int ShownScore() const;
    void ShowPack();
    Task<> Give(int milestone);

    PersonalRewardsModel& presents;
    bool isPlaying = false;
    std::string present = "EventHotel/Present";   // says for how many POINTS it comes
    Ref<RewardedMilestonesProgressBarView> bar;
    Ref<Text> score;
    Ref<Node> mania;
    Ref<PrettyTimer> maniaTimer;
    GivingOutAwardsController& awards = Inject();
};

}
