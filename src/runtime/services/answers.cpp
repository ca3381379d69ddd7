/*
 * Holds callbacks under a mutex with the time each is due and runs them on the thread that calls
 * DeliverAnswers(). That time is the sum of the deltas passed in, not a wall clock, so nothing
 * falls due while no frames run. Answers run without the lock, so they may queue further ones,
 * which wait for a later delivery.
 */
#include "runtime/services/answers.hpp"

#include "runtime/text/log.hpp"

#include <algorithm>
#include <mutex>
#include <vector>

namespace rt {

namespace {

struct Waiting {
    double due;
    std::function<void()> answer;
};
struct Queue {
    std::mutex mutex;
    double now = 0;
    unsigned drops = 0;
    std::vector<Waiting> waiting;
};
// Never destroyed: a service's thread may still answer while the program ends.
Queue& Get() {
    static Queue& queue = *new Queue;
    return queue;
}

} // namespace

void DeliverNextFrame(std::function<void()> answer, float afterSeconds) {
    Queue& queue = Get();
    std::lock_guard lock(queue.mutex);
    queue.waiting.push_back({queue.now + afterSeconds, std::move(answer)});
}

void DeliverAnswers(float unscaledDelta) {
    Queue& queue = Get();
    std::vector<Waiting> due;
    unsigned drops;
    {
        std::lock_guard lock(queue.mutex);
        queue.now += unscaledDelta;
        const double until = queue.now + 1e-5; // frames don't add up exactly
        const auto later = std::stable_partition(queue.waiting.begin(), queue.waiting.end(),
                                                 [&](const Waiting& w) { return w.due <= until; });
        due.assign(std::move_iterator(queue.waiting.begin()), std::move_iterator(later));
        queue.waiting.erase(queue.waiting.begin(), later);
        drops = queue.drops;
    }
    // Stable, so answers due at the same moment come in the order they were queued.
    std::stable_sort(due.begin(), due.end(),
                     [](const Waiting& a, const Waiting& b) { return a.due < b.due; });
    for (Waiting& w : due) {
        {
            // An earlier answer may have led to DropAnswers(); the changed count then stops the
            // rest of this batch.
            std::lock_guard lock(queue.mutex);
            if (queue.drops != drops)
                return;
        }
        try {
            w.answer();
        } catch (...) {
            Log::Exception("Answer of a service");
        }
    }
}

void DropAnswers() {
    Queue& queue = Get();
    // Declared ahead of the lock, so its destructor runs after the unlocking.
    std::vector<Waiting> dropped; // destroyed without the lock: what they hold may queue or log
    std::lock_guard lock(queue.mutex);
    ++queue.drops;
    dropped.swap(queue.waiting);
}

} // namespace rt
