/*
 * Runs jobs on detached threads, started on demand, and hands them back to the thread that calls
 * DeliverFinished(). Each pool has its own queue and lock, while `finished` and `running` are
 * shared by the pools under finishedLock. A job goes from Start() into `waiting`, through Work()
 * into `finished`, and from there to Step().
 */
#include "engine/core/thread_pool.h"

#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/core/clock.h"
#include "engine/core/frame.h"

namespace Engine {

struct Job {
  std::function<void()> run, finish;
  int latency;  // frames until `finish` may run
};

static std::mutex& finishedLock = *new std::mutex;
static std::condition_variable& someFinished = *new std::condition_variable;
static std::deque<Job>& finished = *new std::deque<Job>;
static int running = 0;  // jobs passed to Start() and not yet in `finished`

struct ThreadPool::Queue {
  const int threads, latency;
  std::mutex lock;
  std::condition_variable someWaits;
  std::deque<Job> waiting;
  int started = 0, idle = 0;

  void Work() {
    for (;;) {
      Job job;
      {
        std::unique_lock held(lock);
        ++idle;
        someWaits.wait(held, [this] { return !waiting.empty(); });
        --idle;
        job = std::move(waiting.front());
        waiting.pop_front();
      }
      job.run();
      job.run = nullptr;  // so that `finish` holds the last reference to shared state, and releases it on the main thread
      const std::lock_guard held(finishedLock);
      finished.push_back(std::move(job));
      --running;
      someFinished.notify_all();
    }
  }
};

ThreadPool::ThreadPool(int threads, int latency) : queue(new Queue{threads, latency, {}, {}, {}}) {}

void ThreadPool::Start(std::function<void()> job, std::function<void()> finish) {
  {
    // Counted before the job is queued. Otherwise AwaitAll() could return while the job is waiting
    // for a worker.
    const std::lock_guard held(finishedLock);
    ++running;
  }
  const std::lock_guard held(queue->lock);
  queue->waiting.push_back({std::move(job), std::move(finish), isDriven ? queue->latency : 0});
  // A thread is added only if the idle ones can't cover the queue: with one idle worker and two
  // waiting jobs, 1 < 2 starts another.
  if (queue->idle < static_cast<int>(queue->waiting.size()) && queue->started < queue->threads) {
    ++queue->started;
    std::thread([queue = queue] { queue->Work(); }).detach();
  }
  queue->someWaits.notify_one();
}

void ThreadPool::DeliverFinished() {
  // `later` isn't reset after a delivery, so a delayed job counts down once per call: latency 3 is
  // passed over by three calls and delivered by the fourth.
  for (std::size_t later = 0;;) {
    Job job;
    {
      const std::lock_guard held(finishedLock);
      while (later < finished.size() && finished[later].latency-- > 0) ++later;
      if (later == finished.size()) return;
      job = std::move(finished[later]);
      finished.erase(finished.begin() + static_cast<std::ptrdiff_t>(later));
    }
    Step(job.finish);
  }
}

void ThreadPool::AwaitAll() {
  std::unique_lock held(finishedLock);
  someFinished.wait(held, [] { return running == 0; });
}

}  // namespace Engine
