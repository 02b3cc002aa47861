/*
 * Fills a template with one union and turns presses on it into callbacks. Show keeps a copy of the
 * union, and OnTap and OnJoin hand out that copy, so a press concerns what was drawn last. The
 * join button is worked out from the player's own union and standing request, so whoever owns the
 * widget has to call Show again when these change.
 */
#include "people/unions/windows/UnionItemWidget.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/RichTextHelper.h"
#include "engine/ui/Text.h"
#include "people/names/NameHandlerHelper.h"
#include "people/unions/UnionController.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/HotelLocationInfosProvider.h"
#include "state/progress/HotelsId.h"
#include "state/progress/LevelIdUtils.h"
#include "ui/people/NameText.h"

namespace velmora {

template struct Components<UnionItemWidget>;

void UnionItemWidget::Describe(Fields& f) {
    f(FIELDS(avatar, unionName, summary, unionTag, description, playersAmount, help, scoreText, hotelName, unionType, closedMark,
             joinButton, joinButtonText));
}

void UnionItemWidget::OnCreate() {
    // Not every template is a button as a whole; one without it simply sends no OnTap.
    if (const Ref<Button> row = node->Get<Button>()) Listen<&UnionItemWidget::Tap>(row->OnClick);
    Listen<&UnionItemWidget::Join>(joinButton->OnClick);
}

void UnionItemWidget::Show(const Union& newlyShown) {
    shown = newlyShown;
    avatar->SetSprite(unions.GetIcon(shown.avatar));
    unionName->ShowName(shown.name);
    unionTag->SetText("#" + shown.tag);
    // A blank description becomes "...", and markup is taken out so that a player's text cannot
    // style the page.
    const std::string about = NameHandlerHelper::IsBlank(shown.description) ? "..." : RemoveRichText(shown.description);
    description->SetText(about);
    summary->ShowBeginning(about);
    playersAmount->SetText(Format("{0}/{1}", shown.currentCount, shown.maxCount));
    help->SetText(Format("{0}", shown.weeklyAssistsCount));
    scoreText->SetText(Format("{0}", shown.totalScore));
    hotelName->SetTerm(hotels[HotelsId::CoreHotelId]->GetLocationNameTermOrDefault(LevelIdUtils::FromInt64(shown.minLevel)));
    unionType->SetTerm(shown.open ? "Clans/ClanCreation/Type_Open" : "Clans/ClanCreation/Type_Close");
    closedMark->SetActive(!shown.open);

    // A request that still stands turns the button grey but leaves it pressable, since the next
    // press withdraws it. Only the player's own union locks it.
    const bool isAsked = unions.State().joinRequestOut.asked.ID == shown.ID;
    joinButton->SetSkin(isAsked ? "grey" : "green");
    joinButton->SetInteractable(!unions.Union() || unions.Union()->ID != shown.ID);
    // Having asked comes before open or closed: a closed union reads as the private join at first,
    // and as withdraw once asked.
    joinButtonText->SetTerm(isAsked      ? "Clans/Clans/ButtonWithdraw"
                            : shown.open ? "Clans/Clans/ButtonJoin"
                                         : "Clans/Clans/ButtonJoin_PrivateAlliance");
}

}
