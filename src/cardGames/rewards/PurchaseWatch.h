#pragma once

namespace cardGames {

// A feature keeps one while it waits for a purchase or an exchange whose goods its own screen shows.
// Meanwhile no popup of received goods is queued, except for purchases that are restored.
class PurchaseWatch {
public:
    PurchaseWatch() { ++s_count; }
    ~PurchaseWatch() { --s_count; }
    PurchaseWatch(const PurchaseWatch&) = delete;
    PurchaseWatch& operator=(const PurchaseWatch&) = delete;

    static bool IsOn() { return s_count > 0; }

private:
    static inline int s_count = 0;
};

}
