/*
 * Pairs the names a template may use for box values with pointers to the Box members they stand
 * for, so that code can walk over them in one loop.
 */
#pragma once
#include "engine/draw/Box.h"
#include <span>
#include <variant>

namespace velmora {

/// How a template names what a box has.
struct BoxKey {
    std::string_view name;
    std::variant<float Box::*, Vec2 Box::*, bool Box::*, std::string Box::*, Color Box::*, Flow Box::*, FillFrom Box::*> member;
};

// Over in Builder.cpp carries just these members over; one missing here has to be copied there by
// hand.
inline constexpr BoxKey boxKeys[] = {
    {"flow", &Box::flow},
    {"gap", &Box::gap},
    {"pad", &Box::pad},
    {"size", &Box::size},
    {"maxWidth", &Box::maxWidth},
    {"maxHeight", &Box::maxHeight},
    {"grow", &Box::grow},
    {"align", &Box::align},
    {"lift", &Box::lift},
    {"skin", &Box::skin},
    {"radius", &Box::radius},
    {"sprite", &Box::sprite},
    {"spriteSize", &Box::spriteSize},
    {"text", &Box::text},
    {"fontSize", &Box::fontSize},
    {"ink", &Box::ink},
    {"fill", &Box::fill},
    {"fillFrom", &Box::fillFrom},
    {"mask", &Box::isMask},
    {"order", &Box::order},
};

}
