/*
 * Shows clothes outside the wardrobe: as a picture with a caption among rewards, as a dressed
 * figure on a card, and as rows on a debug page. The provider finds picture and name by the id
 * alone. The card needs the piece itself to know whom it fits, and falls back to the picture if
 * nobody can be dressed. The constants at namespace scope make these known while the program
 * starts.
 */
#include "core/Installer.h"
#include "core/debug/DebugPage.h"
#include "engine/animator/Animator.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Texts.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "people/wardrobe/Wardrobe.h"
#include "state/configs/ApplicationConfig.h"
#include "ui/items/ItemWidget.h"
#include "ui/people/Person.h"

namespace velmora {

namespace {

/// A piece in a reward hangs on its dummy. In place of a count it says what it is; its name is told at a tap.
struct WardrobeVisualDataProvider : IItemVisualDataProvider {
    std::optional<ItemVisualData> TryGetData(std::string_view itemId, int, std::string_view) override {
        const std::string picture = Wardrobe::GetIcon(itemId), name = Wardrobe::GetNameTerm(itemId);
        // The picture decides: an id without one gets no answer here, whatever the data say about
        // it.
        if (itemId.empty() || !assets.Has(picture)) return {};
        return ItemVisualData{.SpriteBig = picture,
                              .SpriteSmall = picture,
                              .ItemType = ItemIds::ItemType::WardrobeItem,
                              .TooltipKey = name,
                              .CounterText = texts.Get("Wardrobe/Wardrobe/Kind/" + KindOf(itemId))};
    }
    /// Items are asked for it before the data have come.
    std::string KindOf(std::string_view id) const {
        // An unknown id counts as a suit, so there is a caption even while the piece can't be
        // found.
        const WardrobePart* part = wardrobe->Find(id);
        return std::string(ToText(part ? part->wardrobePartType : WardrobePartType::Suit));
    }
    Assets& assets = Inject();
    Texts& texts = Inject();
    Lazy<Wardrobe> wardrobe = Inject();
};

/// Where there is room, whoever it fits has it on already.
class ClothesRewardPlaceHolder : public ItemWidgetSimple {
    void Describe(Fields& f) override {
        ItemWidgetSimple::Describe(f);
        f(FIELDS(person, hasName));
    }
    void SetItemVisualData(const ItemVisualData& item) override {
        // The item is const, so the caption is changed in a copy before the base class shows it.
        ItemVisualData named = item;
        if (hasName) named.CounterText = texts.Get(item.TooltipKey);
        ItemWidgetSimple::SetItemVisualData(named);
        // Dressed from empty clothes, so the card shows this piece and not what the staff happen
        // to wear.
        const WardrobePart* part = wardrobe.Find(item.ItemName);
        std::optional<PersonLook> look =
            part ? wardrobe.LookIn(part->characterType, wardrobe.With({}, part->id)) : std::optional<PersonLook>();
        // Figure and picture exclude each other, and both are set each time, so a card that is
        // used again for another item comes out right.
        person->SetActive(bool(look));
        RewardImage()->SetActive(!look);
        if (!look) return;
        // First the body, then the clothes on it. Whatever isn't for Riruzo goes on the bellboy.
        person->SetLook({part->characterType == CharacterType::Riruzo ? "hostess" : "bellboy"});
        person->TryOn(std::move(*look));
    }
    void OnEnable() override {
        // Happens whenever the card appears; a figure without an Animator simply stands there.
        if (const Ref<Animator> animator = person->node->Get<Animator>()) animator->SetTrigger("Happy");
    }
    Ref<Person> person;
    bool hasName = true;   // else it says what it is
    Texts& texts = Inject();
    Wardrobe& wardrobe = Inject();
};
// The comma runs Add first and then gives true. The constant is there for that call, not for its
// value.
const bool clothesCardIsKnown = (ComponentTypes::Add<ClothesRewardPlaceHolder>(), true);

const Installer wardrobeRewardsInstaller("WardrobeRewards",
                                         [](Container& c) { c.Single<WardrobeVisualDataProvider>().As<IItemVisualDataProvider>(); });

class DebugWardrobePanel : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Switch("Unlocked", wardrobe.IsUnlocked(), [this](bool on) { wardrobe.SetUnlocked(on); });
        for (const WardrobePart& part : data.DataSet().wardrobeParts) {
            // Caption and deed of the button both come from this one answer, taken when the rows
            // are listed, so they agree with each other.
            const bool has = wardrobe.Has(part.id);
            DebugRow& row = rows.Text("{0}", part.id).Picture(Wardrobe::GetIcon(part.id));
            row.Button(has ? "Take away" : "Give", [this, id = part.id, has] { wardrobe.SetReceived(id, !has); });
            if (has)
                row.Button("Put on", [this, &part] {
                    // Adds the piece to what is worn at the time of the press. The part is held by
                    // reference, so the list in the data set has to stay in place while the row is
                    // there.
                    wardrobe.Wear(part.characterType, wardrobe.With(wardrobe.Worn(part.characterType), part.id), "debug");
                });
        }
    }
    Wardrobe& wardrobe = Inject();
    ApplicationConfig<WardrobeDataSet>& data = Inject();
};

// Enters the panel by its type under this title.
const DebugPageEntry wardrobePage("Wardrobe", TypeOf<DebugWardrobePanel>());
}

}
