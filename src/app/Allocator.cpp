#include "app/Allocator.h"

#include "engine/core/Parallel.h"

#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

namespace app {

namespace {

constexpr int topPadding = 32 << 20;

uintptr_t EndOfHeap()
{
    const auto page = uintptr_t(getpagesize());
    return reinterpret_cast<uintptr_t>(sbrk(0)) / page * page;
}

}

// Buffers up to the size of a backdrop are reused, and two of them are kept free. All threads share one
// arena. A software graphics driver can then make a texture from the memory that a decoder on another thread
// has just freed.
Allocator::Allocator() : m_touched(EndOfHeap())
{
    mallopt(M_ARENA_MAX, 1);
    mallopt(M_MMAP_THRESHOLD, 16 << 20);
    mallopt(M_TRIM_THRESHOLD, 32 << 20);
    mallopt(M_TOP_PAD, topPadding);
}

void Allocator::TouchNewMemory()
{
    const uintptr_t begin = std::exchange(m_touched, EndOfHeap());
    if (begin >= m_touched)
        return;
    engine::InParallel([begin, end = m_touched] {
        // During each call, no other thread can get memory from the kernel, so it takes one huge page at a
        // time. The call changes no data, and fails harmlessly if the heap has shrunk.
        constexpr uintptr_t hugePage = 2 << 20;
        for (uintptr_t at = begin, next; at < end; at = next) {
            next = std::min(end, (at / hugePage + 1) * hugePage);
            madvise(reinterpret_cast<void*>(at), next - at, MADV_POPULATE_WRITE);
        }
    });
}

void Allocator::GiveBackUnused(double now)
{
    constexpr double measureEvery = 10, giveBackEvery = 300;
    constexpr size_t worthwhile = 64 << 20;
    if (now < m_measureAt)
        return;
    m_measureAt = now + measureEvery;
    m_leastFree = std::min(m_leastFree, mallinfo2().fordblks);
    if (now < m_giveBackAt)
        return;
    if (m_leastFree > worthwhile)
        malloc_trim(topPadding);
    m_giveBackAt = now + giveBackEvery;
    m_leastFree = SIZE_MAX;
}

}
