/*
 * Counts free permits and hands them out through the frame loop's waits. Awaiting an Entry gives a
 * Permit, whose constructor takes one from free and whose destructor puts it back. Nobody is woken
 * at that moment: the loop asks the waiting entries again each frame. Entries and permits point to
 * their Semaphore, so it must outlive them.
 */
#pragma once
#include "engine/task/Task.h"

namespace velmora {

/// Lets only so many in at once, in the order in which they came: `auto permit = co_await semaphore.Enter();`
class Semaphore {
public:
    /// Held while inside; leaves with its scope.
    class Permit {
    public:
        explicit Permit(Semaphore& semaphore) : semaphore(&semaphore) { --semaphore.free; }
        Permit(Permit&& other) noexcept : semaphore(std::exchange(other.semaphore, nullptr)) {}
        Permit& operator=(Permit other) noexcept {
            std::swap(semaphore, other.semaphore);
            return *this;
        }
        ~Permit() {
            if (semaphore) ++semaphore->free;
        }

    private:
        Semaphore* semaphore;
    };

    class Entry : public Wait {
    public:
        explicit Entry(Semaphore& semaphore) : semaphore(semaphore) {}
        ~Entry() override {
            if (isInLine) --semaphore.waiting;
        }
        Permit await_resume() {
            Wait::await_resume();
            return Permit(semaphore);
        }

    private:
        bool IsOver() override { return semaphore.free > 0; }
        // A newcomer joins the line even when a permit is free if others still wait, so it can't
        // overtake them.
        bool IsOverAtOnce() override {
            if (semaphore.free > 0 && semaphore.waiting == 0) return true;
            isInLine = true;
            ++semaphore.waiting;
            return false;
        }
        Semaphore& semaphore;
        bool isInLine = false;
    };

    explicit Semaphore(int permits = 1) : free(permits) {}
    Entry Enter() { return Entry(*this); }

private:
    int free;
    int waiting = 0;
};

}
