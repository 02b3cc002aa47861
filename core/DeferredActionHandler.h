#pragma once
#include "core/EventManager.h"
#include <functional>

namespace velmora {

/// Runs an action now if it may run, else once, inside the next event of the type. A member of the one it acts for:
/// `DeferredActionHandler<OnProgressInit> whenReady{[this] { return progress.IsReady(); }, [this] { Activate(); }, this};`
template <class Record> class DeferredActionHandler : public Object {
public:
    DeferredActionHandler(std::function<bool()> condition, std::function<void()> action, Ref<Object> subscriber)
        : condition(std::move(condition)), action(std::move(action)), subscriber(std::move(subscriber)) {
        ExecuteOrSubscribe();
    }

    void ExecuteOrSubscribe() {
        if (condition()) action();
        else Listen<Record, &DeferredActionHandler::OnEventTriggered>();
    }

private:
    void OnEventTriggered() {
        Ignore<Record, &DeferredActionHandler::OnEventTriggered>();
        if (subscriber) action();
    }

    std::function<bool()> condition;
    std::function<void()> action;
    Ref<Object> subscriber;
};

}
