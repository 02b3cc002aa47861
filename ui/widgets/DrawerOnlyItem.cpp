#include "engine/ui/ComponentTypes.h"
#include "ui/widgets/ItemsDisplayLimiter.h"

namespace velmora {

/// A tile that always lies in the drawer, also when there would be room for it outside.
class DrawerOnlyItem : public AlwaysDisplayItem {
    Vec2 SizeView() const override {
        const Vec2 size = AlwaysDisplayItem::SizeView();
        return size.y > 0 ? Vec2{1e5f, 1e5f} : size;   // too large for any column
    }
};
template struct Components<DrawerOnlyItem>;

}
