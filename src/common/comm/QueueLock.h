#pragma once

#include <functional>
#include <memory>
#include <utility>

namespace common {

// Keeps the next message of a queue waiting until its last copy is gone. The handler of a message passes it
// to the animation that shows the message. Once the queue has been cleared, the lock has no effect.
class QueueLock {
public:
    using End = std::function<void(bool atOnce)>;

    QueueLock() = default; // locks nothing
    explicit QueueLock(End end) : m_lock(std::make_shared<Lock>(std::move(end))) {}

    // Runs the next message at once. After a lock that is only dropped, it runs in the next frame, because
    // the lock's owner may be in the middle of its destruction.
    void Release() const
    {
        if (const auto lock = m_lock) // The next message may replace the last copy of this lock.
            lock->end(true);
    }

private:
    struct Lock {
        explicit Lock(End ended) : end(std::move(ended)) {}
        Lock(const Lock&) = delete;
        Lock& operator=(const Lock&) = delete;
        ~Lock() { end(false); }

        End end;
    };

    std::shared_ptr<Lock> m_lock;
};

}
