#pragma once

namespace features::framework {

// Indexes of a list without an end: after the last one comes the first.
struct LoopingIndex {
    static int IncreaseLoopingIndex(int index, int count, int amount) { return (index + amount) % count; }
    static int DecreaseLoopingIndex(int index, int count, int amount)
    {
        return ((index - amount) % count + count) % count;
    }
};

}
