#pragma once
#include "engine/asset/DataFile.h"
#include "engine/object/Component.h"
#include "ui/people/StaffClothes.h"

namespace velmora {

class BodyPart;

/// Anybody in a hotel, drawn from parts that the animator moves. Fills the height of its node with the figure.
class Person : public Component {
public:
    void Describe(Fields& f) override;

    const DataFile<PersonLook>& Look() const { return look; }
    void SetLook(DataFile<PersonLook> newLook);
    /// Shows other clothes than the player's staff wears, until the next look.
    void TryOn(PersonLook clothes);
    /// What the face shows while nothing else moves it: "glad", "calm", "waiting", "angry", "sad".
    void SetMood(std::string newMood);
    /// What it shows until the next call; nothing: the mood again.
    void ShowFace(std::string newFace);
    /// Raises one arm or both, for what is carried on the hands.
    void RaiseHands(int hands, float seconds);
    void ShowCarried(bool shown);
    /// A picture before the body, held with both hands; nothing: puts it away.
    void Hold(const std::string& picture);

protected:
    void OnCreate() override;
    void OnStart() override;

private:
    void AskForClothes();
    void Dress();
    void ShowFace();
    void DressPart(BodyPart& part);

    DataFile<PersonLook> look;
    std::optional<PersonLook> clothes;   // in place of what the file says
    bool isTryingOn = false;
    All<StaffClothes> staff = Inject();
    std::string mood = "glad", face;
    int raisedHands = 0;
    std::vector<Ref<BodyPart>> parts;
};

}
