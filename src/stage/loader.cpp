/*
 * Runs slow work on a pool of threads and hands the results back on the thread that ticks. Each
 * loader keeps its jobs in a queue in the order given, while the pool takes work from all loaders.
 * A worker marks its job as ready, and the tick callback delivers ready jobs from the front. The
 * queue is shared by the loader, its callback and the pool's tasks, so it outlives whichever goes
 * first.
 */
#include "stage/loader.h"

#include <condition_variable>
#include <deque>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <thread>
#include <vector>

namespace stage {

bool Loader::inStep = false;

std::shared_ptr<Bytes> readFile(const std::string& path) {
    std::error_code none;
    if (!std::filesystem::is_regular_file(path, none)) return nullptr;
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    // The file was opened at its end, so the position is its size.
    const auto size = file ? static_cast<std::streamoff>(file.tellg()) : -1;
    if (size < 0) return nullptr;
    auto bytes = std::make_shared<Bytes>(static_cast<std::size_t>(size));
    file.seekg(0);
    // An empty file gives an empty buffer, not null.
    if (size > 0 && !file.read(reinterpret_cast<char*>(bytes->data()), size)) return nullptr;
    return bytes;
}

namespace {

/// The threads that all loaders share.
class Workers {
public:
    static Workers& shared() {
        static Workers workers;
        return workers;
    }

    void add(std::function<void()> work) {
        const std::lock_guard lock(mutex_);
        work_.push_back(std::move(work));
        more_.notify_one();
    }

private:
    Workers() {
        // Leaves one core to the rest of the program, but has at least one thread, also when the
        // number of cores is unknown and reported as 0.
        const unsigned count = std::max(2u, std::thread::hardware_concurrency()) - 1;
        for (unsigned i = 0; i < count; ++i) threads_.emplace_back([this](std::stop_token stop) { run(stop); });
    }

    ~Workers() {
        // All are asked before the first is joined, so they wind down together. The joining
        // happens when threads_ is destroyed, which comes before the mutex and the condition
        // because it's declared last.
        for (std::jthread& thread : threads_) thread.request_stop();
    }

    void run(const std::stop_token& stop) {
        std::unique_lock lock(mutex_);
        // After a stop request the wait still returns true while work is left, so the list is
        // emptied before a thread ends.
        while (more_.wait(lock, stop, [this] { return !work_.empty(); })) {
            const auto work = std::move(work_.front());
            work_.pop_front();
            lock.unlock();
            work();
            lock.lock();
        }
    }

    std::mutex mutex_;
    std::condition_variable_any more_;
    std::deque<std::function<void()>> work_;
    std::vector<std::jthread> threads_;
};

}  // namespace

struct Loader::Queue {
    struct Job {
        std::function<void()> work, done;
        bool ready = false;
    };

    std::mutex mutex;
    std::condition_variable change;
    std::deque<std::shared_ptr<Job>> jobs;
    // Jobs given whose work hasn't been finished or skipped yet.
    int running = 0;

    void deliver() {
        std::size_t given;
        {
            std::unique_lock lock(mutex);
            given = jobs.size();
            if (inStep) change.wait(lock, [this] { return running == 0; });
        }
        // What a result asks for in its turn comes with a later tick.
        for (; given > 0; --given) {
            std::shared_ptr<Job> job;
            {
                const std::lock_guard lock(mutex);
                // A job that isn't ready holds back the ready ones behind it; this keeps the
                // order.
                if (jobs.empty() || !jobs.front()->ready) return;
                job = std::move(jobs.front());
                jobs.pop_front();
            }
            // Called without the lock, since a result may give new work, which takes the same
            // lock.
            job->done();
        }
    }
};

Loader::Loader(Owner& owner) : queue_(std::make_shared<Queue>()) {
    owner.everyTick([queue = queue_] { queue->deliver(); });
}

// Drops work that hasn't begun and waits for work that has. Skipped jobs still pass through the
// pool and lower the count there. No result is delivered afterwards.
Loader::~Loader() {
    std::unique_lock lock(queue_->mutex);
    for (const auto& job : queue_->jobs)
        if (!job->ready) job->work = nullptr;
    queue_->change.wait(lock, [this] { return queue_->running == 0; });
    queue_->jobs.clear();
}

void Loader::add(std::function<void()> work, std::function<void()> done) {
    const auto job = std::make_shared<Queue::Job>(Queue::Job{std::move(work), std::move(done)});
    {
        const std::lock_guard lock(queue_->mutex);
        queue_->jobs.push_back(job);
        ++queue_->running;
    }
    Workers::shared().add([queue = queue_, job] {
        std::function<void()> task;
        {
            const std::lock_guard lock(queue->mutex);
            task = std::move(job->work);
        }
        if (task) task();
        // Lets go of all that the work captured before the job counts as ready.
        task = nullptr;
        const std::lock_guard lock(queue->mutex);
        job->ready = true;
        --queue->running;
        queue->change.notify_all();
    });
}

}  // namespace stage
