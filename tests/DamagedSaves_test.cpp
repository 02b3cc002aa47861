#include "engine/Random.h"
#include "engine/file/File.h"
#include "engine/message/Access.h"
#include "messages/PlayerState.h"
#include "tests/LiveEvents.h"
#include "tests/StartedGame.h"
#include <sys/time.h>

namespace velmora {

namespace {

/// The sanitizers end a test in which a sum goes round, which hurts no player: there the largest numbers leave room for some more.
#if __has_feature(address_sanitizer)
template <class T> constexpr T most = 10'000'000;
template <class T> constexpr T least = -most<T>;
#else
template <class T> constexpr T most = std::numeric_limits<T>::max();
template <class T> constexpr T least = std::numeric_limits<T>::lowest();
#endif

/// Writes an impossible number, or nothing, into every n-th of all fields, also of parts that the save lacks.
class Damage {
public:
    enum Kind { Least, Most, MinusOne, Nothing };
    Damage(Kind kind, int first, int step) : kind(kind), step(step), next(first) {}

    void Spoil(Message& message) {
        ++depth;
        for (const FieldDescriptor& field : message.Type().fields)
            wire::WithType(field, [&]<class T>(std::type_identity<T>) {
                if constexpr (std::is_same_v<T, AnyRecord>)
                    if (auto& part = field.In<T>(message); !part && depth < 8) part = AnyRecord(field.message->create());
                if (!field.message && --next >= 0) return;
                if (!field.message) next = step - 1;
                if (!field.message && kind == Nothing) field.Clear(message);
                else Spoil(field.In<T>(message));
            });
        --depth;
    }

private:
    void Spoil(std::string&) {}   // it names what there is
    template <class T>
    requires std::is_arithmetic_v<T>
    void Spoil(T& value) {
        if constexpr (std::is_same_v<T, std::int32_t> || std::is_same_v<T, std::int64_t> || std::is_floating_point_v<T>)
            value = kind == MinusOne ? T(-1) : kind == Most ? most<T> : least<T>;
    }
    void Spoil(AnyRecord& part) {
        if (part) Spoil(part.Need());
    }
    void Spoil(AnyList& parts) {
        for (std::size_t i = 0; i < parts.size(); ++i) Spoil(parts.at(i));
    }
    template <class T> void Spoil(Values<T>& values) {
        if (values.empty()) values.Add({});
        for (T& value : values) Spoil(value);
    }
    template <class K, class T> void Spoil(Map<K, T>& values) {
        for (auto& [key, value] : values) Spoil(value);
    }

    const Kind kind;
    const int step;
    int next, depth = 0;
};

struct Start : StartedGame {
    using StartedGame::StartedGame;
    void TestBody() override {}
};

/// After so many seconds of the processor's time, however busy the machine is.
void EndWhenStandingStill(int seconds) {
    const itimerval left{.it_interval = {}, .it_value = {.tv_sec = seconds, .tv_usec = 0}};
    setitimer(ITIMER_VIRTUAL, &left, nullptr);
}

/// A player of the second hotel, for whom every live event has begun.
void BeginAll(const std::string& folder) {
    Clock::SetUtcNow(DateTime(2027, 1, 27));
    Random::Shared() = Random(7);
    Start begun;
    begun.game.Get<ProgressControllerFacade>()["Core"]->DebugSetLevel({0, 1, 20});
    All<LiveEvent> events = Inject();
    for (LiveEvent& event : events) BeginNext(event);
    begun.Frames(5);
    begun.game.Get<GameState>().ForceSavePlayerState();
    begun.Frames(1);
    for (const std::string& file : FilesIn(begun.folder / "")) WriteWhole(folder + "/" + file, ReadWhole(begun.folder / file).value());
}

}

/// What the log says doesn't matter: no start may crash. FUZZ=16 damages each 16th field at a time, which takes 64 starts.
TEST(DamagedSaves, LeadIntoTheLobby) {
    TemporaryFolder whole;
    BeginAll(whole / "");
    const std::string save = whole / "save.dat", bytes = ReadWhole(save).value();
    const int step = std::getenv("FUZZ") ? std::max(1, std::atoi(std::getenv("FUZZ"))) : 2;
    for (int first = 0; first < step; ++first)
        for (Damage::Kind kind : {Damage::Least, Damage::Most, Damage::MinusOne, Damage::Nothing}) {
            if (std::getenv("FUZZ"))
                std::printf("field %d and each %dth after it, damage %d\n", first, step, int(kind)), std::fflush(stdout);
            EndWhenStandingStill(60);
            auto state = Parse<PlayerState>(bytes);
            const int version = state->stateVersion;
            Damage(kind, first, step).Spoil(*state);
            state->stateVersion = version;
            WriteWhole(save, state->ToBinary());
            Start game(whole / "");
            game.Frames(3);
            game.log.faults.clear();
        }
    EndWhenStandingStill(0);
}

}
