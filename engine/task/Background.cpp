/*
 * Passes jobs between threads: Background::Add queues them for two workers, MainThread::Add for
 * the frame loop, which runs them in RunPosted. Each queue has its own lock, and no job runs while
 * one is held. `open` counts jobs queued or running and whatever Opened announced; WaitForAll
 * sleeps until it is 0.
 */
#include "engine/task/Background.h"
#include "engine/Log.h"
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

namespace velmora {

namespace {

std::mutex postedLock;
std::vector<Job*> posted;

/// Two threads: one may wait for the disk while the other works.
struct Workers {
    std::mutex lock;
    std::condition_variable changed;
    std::deque<Job*> jobs;
    int open = 0;
    bool isEnding = false;
    std::vector<std::thread> threads;

    ~Workers() {
        {
            std::lock_guard guard(lock);
            isEnding = true;
        }
        changed.notify_all();
        for (std::thread& thread : threads) thread.join();
    }
};
Workers workers;

}

void MainThread::Add(Job* job) {
    std::lock_guard guard(postedLock);
    posted.push_back(job);
}

void MainThread::RunPosted() {
    std::vector<Job*> now;
    {
        std::lock_guard guard(postedLock);
        // Jobs posted while these run wait for the next call.
        now.swap(posted);
    }
    for (Job* job : now) {
        Log::Guarded([job] { job->Do(); });
        delete job;
    }
}

static void Work(void (*run)(Job*)) {
    std::unique_lock guard(workers.lock);
    for (;;) {
        workers.changed.wait(guard, [] { return workers.isEnding || !workers.jobs.empty(); });
        // Checks the queue and not `isEnding`, so jobs still queued at the end are done first.
        if (workers.jobs.empty()) return;
        Job* job = workers.jobs.front();
        workers.jobs.pop_front();
        guard.unlock();
        run(job);
        // Freed before `open` drops, so after WaitForAll the job's destructor has run too.
        delete job;
        guard.lock();
        --workers.open;
        workers.changed.notify_all();
    }
}

void Background::Add(Job* job) {
    std::lock_guard guard(workers.lock);
    // The threads start with the first job. The lambda is made here because Do is private and
    // Background is a friend, while Work is not.
    if (workers.threads.empty())
        for (int i = 0; i < 2; ++i) workers.threads.emplace_back(Work, [](Job* each) { each->Do(); });
    workers.jobs.push_back(job);
    ++workers.open;
    workers.changed.notify_all();
}

void Background::Opened() {
    std::lock_guard guard(workers.lock);
    ++workers.open;
}

void Background::Closed() {
    std::lock_guard guard(workers.lock);
    --workers.open;
    workers.changed.notify_all();
}

void Background::WaitForAll() {
    std::unique_lock guard(workers.lock);
    workers.changed.wait(guard, [] { return workers.open == 0; });
}

}
