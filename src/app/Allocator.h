#pragma once

#include <cstddef>
#include <cstdint>

namespace app {

// Sets the C library's allocator up for large images. On a virtual machine, touching the fresh memory of one
// can take longer than decoding it. Create this before any other thread begins.
class Allocator {
public:
    Allocator();

    // Call this every frame. Another thread touches the memory by which the heap has grown.
    void TouchNewMemory();

    // Call this in frames in which nothing moves, with the real time. What the game has not needed for
    // some minutes goes back to the system. That takes up to 50 ms, during which no thread can allocate.
    void GiveBackUnused(double now);

private:
    uintptr_t m_touched; // the end of the heap at the last call
    double m_measureAt = 0;
    double m_giveBackAt = 0;
    size_t m_leastFree = 0; // bytes, since the last time
};

}
