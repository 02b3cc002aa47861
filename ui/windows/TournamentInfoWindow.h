#pragma once
#include "engine/asset/Texts.h"
#include "engine/record/Enum.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class Image;
class Text;

/// What is explained; each has a file in assets/info.
ENUM(TournamentInfoWindowTypes, Qualification, Leaderboard, Offerwall, HolidayXmas2022, Moneybox, BonusHotelSale, BonusHotelSaleAndTournaments, AlternativeHotelSale,
     RenovationHotelSale, BattlePass, WorldCruise, HotelTour, PetShow, TreasureRace, PlayerInvite, Unions, CardCollections,
     RaceTournament, Regata, UnionsTournament, TopGradeQualification, TopGradeLeaderboard, SkyVoyageQualification,
     SkyVoyageLeaderboard, ExpeditionBattlePass, ExpeditionBattlePassOnMap, ExpeditionBattlePassChest, Dodoz, FashionFever);

/// A picture with some words below.
class InfoHint : public Component {
public:
    void Describe(Fields& f) override;
    Ref<Image> Icon;
    Ref<Text> Label;
};

/// Explains something in three pictures, one after another. A tap hurries them, the next one closes it.
class TournamentInfoWindow : public WindowController {
public:
    /// The parameters stand in all of its texts.
    void Setup(TournamentInfoWindowTypes page, TextParameters parameters = {});
    void Describe(Fields& f) override;
    void BackgroundClicked() override;

protected:
    void OnEnable() override;

private:
    Ref<InfoHint> info1, info2, info3;
    Tween appearing;
};

}
