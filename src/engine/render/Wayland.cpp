#include "engine/render/Wayland.h"

#include <SDL_syswm.h>
#include <linux/input-event-codes.h>
#include <wayland-client.h>

#include <string_view>

namespace engine::render::wayland {

namespace {

// SDL calls the listeners together with its own, before it returns the first event. There is one time for
// each press that the window reports.
std::vector<unsigned> pressTimes;
int pressedButtons = 0;

void ReportTaken()
{
    SDL_Event event{};
    event.type = gestureTaken;
    SDL_PushEvent(&event);
}

// The listeners have members for later versions of the protocol, too.
constexpr uint32_t version = 1;

const wl_pointer_listener pointerListener = [] {
    wl_pointer_listener events{};
    events.enter = [](void*, wl_pointer*, uint32_t, wl_surface*, wl_fixed_t, wl_fixed_t) {
        pressedButtons = 0;
    };
    // While a button is down, the mouse can't leave a window, unless the compositor takes it away.
    events.leave = [](void*, wl_pointer*, uint32_t, wl_surface*) {
        if (pressedButtons > 0)
            ReportTaken();
    };
    events.motion = [](void*, wl_pointer*, uint32_t, wl_fixed_t, wl_fixed_t) {};
    events.button = [](void*, wl_pointer*, uint32_t, uint32_t time, uint32_t button, uint32_t state) {
        const bool isPress = state == WL_POINTER_BUTTON_STATE_PRESSED;
        pressedButtons += isPress ? 1 : -1;
        if (isPress && button == BTN_LEFT)
            pressTimes.push_back(time);
    };
    events.axis = [](void*, wl_pointer*, uint32_t, uint32_t, wl_fixed_t) {};
    return events;
}();

const wl_touch_listener touchListener = [] {
    wl_touch_listener events{};
    events.down = [](void*, wl_touch*, uint32_t, uint32_t time, wl_surface*, int, wl_fixed_t, wl_fixed_t) {
        pressTimes.push_back(time);
    };
    events.up = [](void*, wl_touch*, uint32_t, uint32_t, int) {};
    events.motion = [](void*, wl_touch*, uint32_t, int, wl_fixed_t, wl_fixed_t) {};
    events.frame = [](void*, wl_touch*) {};
    events.cancel = [](void*, wl_touch*) { ReportTaken(); };
    return events;
}();

// Comes again whenever a device is plugged in or out. What listened to one before hears no more.
void ListenToDevices(void*, wl_seat* seat, uint32_t devices)
{
    static wl_pointer* pointer = nullptr;
    static wl_touch* touch = nullptr;
    if (pointer)
        wl_pointer_destroy(std::exchange(pointer, nullptr));
    if (touch)
        wl_touch_destroy(std::exchange(touch, nullptr));
    if ((devices & WL_SEAT_CAPABILITY_POINTER) != 0)
        wl_pointer_add_listener(pointer = wl_seat_get_pointer(seat), &pointerListener, nullptr);
    if ((devices & WL_SEAT_CAPABILITY_TOUCH) != 0)
        wl_touch_add_listener(touch = wl_seat_get_touch(seat), &touchListener, nullptr);
}

void ListenToSeat(wl_registry* registry, uint32_t name)
{
    static const wl_seat_listener listener{ListenToDevices, [](void*, wl_seat*, const char*) {}};
    auto* const seat = static_cast<wl_seat*>(wl_registry_bind(registry, name, &wl_seat_interface, version));
    wl_seat_add_listener(seat, &listener, nullptr);
}

// The protocol that keeps a screen awake while a surface is in sight. No system library describes it.
enum : uint32_t { Destroy, CreateInhibitor };
const wl_message inhibitorRequests[] = {{"destroy", "", nullptr}};
const wl_interface inhibitorInterface{"zwp_idle_inhibitor_v1", 1, 1, inhibitorRequests, 0, nullptr};
const wl_interface* inhibitorTypes[] = {&inhibitorInterface, &wl_surface_interface};
const wl_message managerRequests[] = {{"destroy", "", nullptr}, {"create_inhibitor", "no", inhibitorTypes}};
const wl_interface managerInterface{"zwp_idle_inhibit_manager_v1", 1, 2, managerRequests, 0, nullptr};

wl_surface* surface = nullptr;
wl_proxy* inhibitManager = nullptr; // null if the compositor has none
wl_proxy* inhibitor = nullptr;      // while the screen has to stay awake

void TakeGlobal(void*, wl_registry* registry, uint32_t name, const char* interface, uint32_t)
{
    if (interface == std::string_view(wl_seat_interface.name))
        ListenToSeat(registry, name);
    else if (interface == std::string_view(managerInterface.name))
        inhibitManager = static_cast<wl_proxy*>(wl_registry_bind(registry, name, &managerInterface, version));
}

const wl_registry_listener registryListener{TakeGlobal, [](void*, wl_registry*, uint32_t) {}};

}

void Listen(SDL_Window* window)
{
    SDL_SysWMinfo info{};
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_WAYLAND)
        return;
    surface = info.info.wl.surface;
    inhibitManager = inhibitor = nullptr;
    wl_registry_add_listener(wl_display_get_registry(info.info.wl.display), &registryListener, nullptr);
}

bool AllowScreenSleep(bool allowed)
{
    if (!inhibitManager)
        return false;
    if (allowed && inhibitor) {
        wl_proxy_marshal(inhibitor, Destroy);
        wl_proxy_destroy(std::exchange(inhibitor, nullptr));
    } else if (!allowed && !inhibitor) {
        inhibitor = wl_proxy_marshal_constructor(inhibitManager, CreateInhibitor, &inhibitorInterface,
                                                 nullptr, surface);
    }
    return true;
}

std::vector<unsigned> TakePressTimes()
{
    return std::exchange(pressTimes, {});
}

}
