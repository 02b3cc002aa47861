/*
 * Lets the player tap a character while no level is played: a tap hides what he is saying, or else
 * asks for an answer.
 */
#include "level/comments/ClickableCommentator.h"
#include "core/events/LevelEvents.h"
#include "engine/ui/ComponentTypes.h"
#include "level/comments/CharacterCommentsController.h"
#include "level/people/BaseCharacter.h"
#include "ui/lobby/GameController.h"

namespace velmora {

template struct Components<ClickableCommentator>;

void ClickableCommentator::OnEnable() {
    Listen<Level_Prepare, &ClickableCommentator::Work>();
    Listen<Level_Out, &ClickableCommentator::Rest>();
    // A level may already be running here, with its Level_Prepare fired before this one listened.
    node->isInteractable = !GameController::IsPlayingToGame();
}

void ClickableCommentator::Click() {
    BaseCharacter& character = *node->Get<BaseCharacter>();
    if (!comments->TryHideComment(character)) comments->ShowForcedComment(character);
}

}
