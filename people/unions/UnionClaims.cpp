/*
 * Carries out claims against the server, with the list in the player's state as the record of what
 * is still open. Claim, Owe and Repeat all end in Settle, which sends the claim, takes it off the
 * list and pays if it was done. A lost answer leaves it on the list for Repeat.
 */
#include "people/unions/UnionClaims.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/events/StateEvents.h"
#include "core/network/INetworkInfoProvider.h"
#include "core/utils/JsonParseHelper.h"
#include "messages/PlayerState.h"
#include "people/unions/UnionCalls.h"
#include "state/GameState.h"
#include "state/wallet/LivesController.h"
#include "state/wallet/WalletController.h"

namespace velmora {

List<UnionClaim>& UnionClaims::Noted() const { return state.State().unionData.OrNew().claims; }

Task<bool> UnionClaims::Claim(UnionClaim claim) {
    if (!network.IsNetworkReachable()) co_return false;
    const Shared<UnionClaim> open = Noted().Find([&](const UnionClaim& each) { return each.call == claim.call && each.ids == claim.ids; });
    if (open) co_return co_await Settle(open, true);   // he presses again, because there was no answer
    const Shared<UnionClaim> noted = Noted().Add(claim.Clone());
    StateChangedEvent::Fire();
    // Nothing is sent until the note is saved, or a crash after the server's answer would lose the
    // payment. If saving fails, the note is withdrawn.
    if (co_await game.ForceSavePlayerState()) co_return co_await Settle(noted, false);
    Noted().Remove(*noted);
    co_return false;
}

Task<bool> UnionClaims::Owe(const UnionClaim& claim) {
    const Shared<UnionClaim> noted = Noted().Add(claim.Clone());
    StateChangedEvent::Fire();
    // Treated as a repeat from the start, so AlreadyExists counts as done.
    return Settle(noted, true);
}

Task<> UnionClaims::Repeat() {
    // A copy, because Settle removes entries from the list while this loop runs.
    const List<UnionClaim> due = Noted();
    for (UnionClaim& claim : due) co_await Settle(claim, true);
}

Task<ServerResponse<>> UnionClaims::Send(const UnionClaim& claim) {
    if (claim.call == "union_take_assists") return calls.Send(claim.call, TakeAssistPayload{claim.ids});
    if (claim.call == "union_give_assist") return calls.Send(claim.call, GiveAssistPayload{claim.ids.at(0)});
    // The ids are in order: the offer, then the purchase. A missing one makes at() throw.
    if (claim.call == "union_offer_gift") return calls.Send(claim.call, UnionOfferGiftPayload{claim.ids.at(0), claim.ids.at(1)});
    return calls.Send(claim.call, UnionOfferGiftReceivePayload{claim.ids.at(0)});
}

Task<bool> UnionClaims::Settle(Shared<UnionClaim> claim, bool isRepeated) {
    const ServerResponse<> answer = co_await Send(*claim);
    if (answer.IsLost()) co_return false;
    const RpcStatus status = answer.Status();
    if (status == RpcStatus::FailedPrecondition && claim->call == "union_offer_gift") co_return false;   // there will be another union
    // Done already: by the call whose answer was lost.
    const bool isDone = status == RpcStatus::OK || (isRepeated && status == RpcStatus::AlreadyExists);
    // Two runs may wait for the same claim; only the one that removes it goes on to pay. A refused
    // claim is removed too, but without payment.
    if (!Noted().Remove(*claim)) co_return false;   // paid meanwhile, or another player's save is here
    if (isDone) Pay(*claim);
    StateChangedEvent::Fire();
    co_await shown.Refresh();
    co_return isDone;
}

void UnionClaims::Pay(const UnionClaim& claim) {
    CashData reward;
    const std::string about = claim.ids.size() > 1 ? claim.ids[1] : Format("{0}", state.State().stateVersion);   // the offer that gives it
    // A reward that can't be parsed pays no cash, but the lives below are still added.
    if (TryParse(claim.reward, reward)) wallet.Payroll(reward, {claim.source, about});
    if (claim.lives > 0) lives.AddLives(claim.lives);
}

}
