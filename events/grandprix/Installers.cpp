/*
 * Registers the singletons of one live event in the container, together with its data model and
 * its hotel, through a static Installer. Four of them also go to AtStart: the tickets model, the
 * score observer, the star progress and the star points wallet.
 */
#include "core/AtStart.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "events/grandprix/GrandPrixPersistentData.h"
#include "events/grandprix/GrandPrixPersonalRewards.h"
#include "events/grandprix/GrandPrixScoreObserver.h"
#include "events/grandprix/GrandPrixServerDataModel.h"
#include "events/grandprix/GrandPrixStarProgress.h"
#include "events/grandprix/GrandPrixTicketsModel.h"

namespace velmora {

static const Installer grandPrix("GrandPrixInstaller", [](Container& c) {
    BindLiveEvent<GrandPrixServerDataModel>(c);
    BindEventHotel<GrandPrixHotel>(c);
    c.Single<TicketsWalletController>();
    // One tickets object serves under three types, so a request for LivesModel or IOwnLives shares
    // its state.
    c.Single<GrandPrixTicketsModel>().As<LivesModel, IOwnLives>();
    c.Single<GrandPrixPersistentDataProvider>();
    c.Single<GrandPrixPersonalRewardsModel>();
    c.Single<GrandPrixScoreObserver>();
    c.Single<GrandPrixStarProgress>();
    c.Single<StarPointsWalletController>();
    AtStart<GrandPrixTicketsModel, GrandPrixScoreObserver, GrandPrixStarProgress, StarPointsWalletController>(c);
});

}
