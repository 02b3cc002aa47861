/*
 * Registers the services that live as long as the hotel's scene, one instance of each, with the
 * character data provider offered through its interface.
 */
#include "level/session/HotelServices.h"
#include "engine/ui/ComponentTypes.h"
#include "level/orders/OrdersAssetsList.h"
#include "level/people/CharacterDataProvider.h"
#include "level/people/CharacterSpeedController.h"
#include "level/people/GuestDeckController.h"

namespace velmora {

template struct Components<HotelServices>;

HotelServices::HotelServices() {
    container.Single<OrdersAssetsList>();
    container.Single<GuestsAssetsList>();
    container.Single<CharacterDataProvider>().As<ICharacterDataProvider>();
    container.Single<CharacterSpeedController>();
    container.Single<GuestDeckController>();
}

}
