/*
 * Lays a variant of the invitation settings over the base ones and stops on a present that would
 * give nothing. Presents merge by Id, while the cash and thresholds are taken one by one. An empty
 * or zero value counts as left out, so a variant cannot reset one.
 */
#include "people/friends/InvitesDataSet.h"
#include "state/configs/MergeUtils.h"
#include "state/configs/SettingsEntry.h"
#include <stdexcept>

namespace velmora {

static const SettingsEntry<InvitesDataSet> settings("InvitesSettings");

void InvitesDataSet::Describe(Fields& f) {
    ConfigDataSet::Describe(f);
    f(FIELDS(data, inviteQuestCash, inviteDataConstants));
}

/// What the variant leaves out stays as it was.
void InvitesDataSet::MergeWithOverriding(const ConfigDataSet& other) {
    auto* variant = MergeUtils::CheckConfigType<InvitesDataSet>(other);
    if (!variant) return;
    MergeUtils::MergeWithOverriding(data, variant->data, &InvitesData::Id);
    if (!variant->inviteQuestCash.IsEmpty()) inviteQuestCash = variant->inviteQuestCash;
    const InviteDataConstants& said = variant->inviteDataConstants;
    // A variant with 0, 5, 0 over a base of 3, 10, 24 gives 3, 5, 24.
    for (const auto number :
         {&InviteDataConstants::FailedLevelsCount, &InviteDataConstants::LowCrystalsCount, &InviteDataConstants::DontSendForALongTimeHours})
        if (said.*number != 0) inviteDataConstants.*number = said.*number;
    if (said.StartPressingLevel != LevelId()) inviteDataConstants.StartPressingLevel = said.StartPressingLevel;
}

void InvitesDataSet::Check() {
    for (const InvitesData& present : data)
        if (present.Amount <= 0 || present.Cash.IsEmpty()) throw std::runtime_error("the present " + present.Id + " for friends is none");
}

}
