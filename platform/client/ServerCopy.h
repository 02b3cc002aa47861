#pragma once
#include "core/EventManager.h"
#include "core/events/AccountEvents.h"
#include "core/files/PersistentDataProvider.h"
#include "core/network/ServerResponse.h"
#include "core/time/Ticker.h"
#include "engine/record/Opt.h"
#include "platform/client/OnlineGate.h"
#include "platform/client/SocketAPI.h"

namespace velmora {

/// What the server said last, kept in a data file for the next start. It is asked anew when the gate opens and at each connection.
///
///     ServerCopy<UnionsState> state{gate, file, &UnionsPersistentData::unionsState, [this] { return AskState(); }};
template <class T> class ServerCopy : public Object {
public:
    template <class Data>
    ServerCopy(OnlineGate& gate, PersistentDataProvider<Data>& file, Opt<T> Data::*field, std::function<Task<ServerResponse<T>>()> ask)
        : gate(gate),
          ask(std::move(ask)),
          kept([&file, field]() -> Opt<T>& { return file.Data().*field; }),
          save([&file] { file.SaveData(); }) {
        Ticker& ticker = Inject();
        SocketAPI& socket = Inject();
        Listen<&ServerCopy::Tell>(ticker.OnTickOnlyLobby);
        Listen<&ServerCopy::RefreshIfOpen>(socket.SocketConnected);
        Listen<&ServerCopy::RefreshIfOpen>(gate.OnChanged);
        Listen<ResolveConflict, &ServerCopy::OnOtherSave>();
    }

    /// None before the first answer. Ask for it anew each time.
    const T* Get() const { return kept() ? &*kept() : nullptr; }
    /// The same, for whom an empty one will do.
    const T& Known() const {
        static const T none;
        return kept() ? *kept() : none;
    }
    /// True when the server has answered. One runs; all who ask meanwhile share the next one.
    Task<bool> Refresh() {
        if (running.IsDone()) return running = Ask();
        if (next.IsDone()) next = AskAfter();
        return next;
    }
    /// What came whole with the answer to another call.
    void Take(T fresh) {
        kept() = std::move(fresh);
        Changed();
    }
    /// For small news: `state.Change([&](UnionsState& known) { known.score = news.score; });` Nothing happens before the first answer.
    template <class F> void Change(F change) {
        if (!kept()) return;
        change(*kept());
        Changed();
    }
    void Forget() {
        if (!kept()) return;
        kept().reset();
        Changed();
    }

    CallbackList<> OnChanged;   // in the lobby, once a frame

private:
    Task<bool> Ask() {
        ServerResponse<T> answer = co_await ask();
        if (answer.IsSuccess()) Take(std::move(answer.ResponseMessage));
        co_return answer.IsSuccess();
    }
    Task<bool> AskAfter() {
        while (!running.IsDone()) co_await running;
        next = {};
        co_return co_await (running = Ask());
    }
    void OnOtherSave() {
        Forget();
        RefreshIfOpen();
    }
    void RefreshIfOpen() {
        if (gate.Works()) Refresh();
    }
    void Changed() {
        isNew = true;
        save();
    }
    void Tell() {
        if (std::exchange(isNew, false)) OnChanged();
    }

    OnlineGate& gate;
    const std::function<Task<ServerResponse<T>>()> ask;
    const std::function<Opt<T>&()> kept;
    const std::function<void()> save;
    Task<bool> running, next;
    bool isNew = false;
};

}
