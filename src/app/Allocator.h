#pragma once

#include <cstdint>

namespace app {

// Sets the C library's allocator up for large images. On a virtual machine, touching the fresh memory of one
// can take longer than decoding it. Create this before any other thread begins.
class Allocator {
public:
    Allocator();

    // Call this every frame. Another thread touches the memory by which the heap has grown.
    void TouchNewMemory();

private:
    uintptr_t m_touched; // the end of the heap at the last call
};

}
