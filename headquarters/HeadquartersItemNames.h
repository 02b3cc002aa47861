#pragma once
#include "engine/object/Inject.h"
#include "engine/object/Object.h"
#include <string>

namespace velmora {

class Headquarters;

/// What the things of the house are called. All are terms; empty: it has no such name.
class HeadquartersItemLocalizationProvider : public Object {
public:
    std::string GetItemDescriptionKey(std::string_view itemId) const;
    std::string GetPicture(std::string_view itemId) const;

private:
    Lazy<Headquarters> house = Inject();
};

}
