/*
 * Calls Xlib directly for what SDL lacks. Functions are looked up by name at run time, and the
 * display and window handles come from SDL's own window information. Whatever takes an SDL window
 * or message first checks that it belongs to X11, and gives false or nullopt otherwise; SizeOf
 * takes raw handles and has no such check.
 */
#include "engine/render/X11.h"

#include "engine/core/Console.h"

#include <SDL_loadso.h>
#include <SDL_syswm.h>
#include <SDL_video.h>

#include <string>
#include <string_view>

namespace engine::render::x11 {

namespace {

// SDL has loaded the library already, so this only finds it.
template <typename Function>
Function Find(const char* name)
{
    // Each instantiation keeps its own handle and never closes it, so the pointers found stay
    // valid.
    static void* const library = SDL_LoadObject("libX11.so.6");
    return library ? reinterpret_cast<Function>(SDL_LoadFunction(library, name)) : nullptr;
}

// Xlib's default handler ends the process; this one returns, which is what keeps it alive. An
// error handler must not send requests to the server, and XGetErrorText sends none.
int LogError(::Display* display, XErrorEvent* event)
{
    char reason[128] = "";
    if (const auto describe = Find<decltype(&XGetErrorText)>("XGetErrorText"))
        describe(display, event->error_code, reason, sizeof reason);
    console::Error("The X server refused request " + std::to_string(event->request_code) + "." +
                   std::to_string(event->minor_code) + ": " + reason);
    return 0;
}

}

void SurviveErrors()
{
    // The driver is null until SDL's video is initialised, so an earlier call installs nothing.
    const char* const driver = SDL_GetCurrentVideoDriver();
    if (!driver || std::string_view(driver) != "x11")
        return;
    if (const auto setHandler = Find<decltype(&XSetErrorHandler)>("XSetErrorHandler"))
        setHandler(LogError);
}

bool Activate(SDL_Window* window)
{
    SDL_SysWMinfo info{};
    // SDL_GetWindowWMInfo fails unless the version is filled in first.
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11)
        return false;
    const auto findAtom = Find<decltype(&XInternAtom)>("XInternAtom");
    const auto readProperty = Find<decltype(&XGetWindowProperty)>("XGetWindowProperty");
    const auto release = Find<decltype(&XFree)>("XFree");
    const auto send = Find<decltype(&XSendEvent)>("XSendEvent");
    const auto flush = Find<decltype(&XFlush)>("XFlush");
    if (!findAtom || !readProperty || !release || !send || !flush)
        return false;

    const auto& [display, target] = info.info.x11;
    const Drawable root = DefaultRootWindow(display);
    // Window managers listen on the root window with these two masks, so the message is sent
    // there, while `subject` names the window that it concerns.
    const auto ask = [&](const char* request, Drawable subject, long value) {
        XEvent event{};
        event.xclient.type = ClientMessage;
        event.xclient.window = subject;
        event.xclient.message_type = findAtom(display, request, False);
        event.xclient.format = 32;
        event.xclient.data.l[0] = value;
        send(display, root, False, SubstructureNotifyMask | SubstructureRedirectMask, &event);
    };
    // Some window managers don't leave the present desktop for a window.
    Atom type = 0;
    int format = 0;
    unsigned long count = 0, rest = 0;
    unsigned char* desktop = nullptr;
    readProperty(display, target, findAtom(display, "_NET_WM_DESKTOP", False), 0, 1, False, XA_CARDINAL,
                 &type, &format, &count, &rest, &desktop);
    // Xlib hands over items of format 32 as longs, even where a long has 64 bits. A window without
    // the property gives a count of 0, and the desktop is left as it is.
    if (desktop && count == 1 && format == 32)
        ask("_NET_CURRENT_DESKTOP", root, *reinterpret_cast<const long*>(desktop));
    if (desktop)
        release(desktop);
    constexpr long byThePlayer = 2; // Programs are often refused.
    ask("_NET_ACTIVE_WINDOW", target, byThePlayer);
    // XSendEvent only queues the messages. The result true means that they were sent, not that the
    // window manager obeyed.
    flush(display);
    return true;
}

std::optional<unsigned> TimeOf(const SDL_SysWMmsg& message)
{
    if (message.subsystem != SDL_SYSWM_X11)
        return std::nullopt;
    const XEvent& event = message.msg.x11.event;
    switch (event.type) {
    case ButtonPress:
    case ButtonRelease:
        // The server's clock has 32 bits, so the cast loses nothing. It wraps around after about
        // 49.7 days.
        return unsigned(event.xbutton.time);
    case MotionNotify:
        return unsigned(event.xmotion.time);
    default:
        return std::nullopt;
    }
}

std::optional<Size> SizeOf(Display display, Drawable window)
{
    static const auto getGeometry = Find<decltype(&XGetGeometry)>("XGetGeometry");
    Drawable root = 0;
    int x = 0, y = 0;
    unsigned width = 0, height = 0, border = 0, depth = 0;
    // This waits for the server's reply. XGetGeometry returns 0 on failure, and the outputs are
    // then not used.
    if (!getGeometry || !getGeometry(static_cast<::Display*>(display), window, &root, &x, &y, &width, &height,
                                     &border, &depth))
        return std::nullopt;
    return Size{int(width), int(height)};
}

std::optional<Size> SizeOnScreen(SDL_Window* window)
{
    SDL_SysWMinfo info{};
    SDL_VERSION(&info.version);
    if (!SDL_GetWindowWMInfo(window, &info) || info.subsystem != SDL_SYSWM_X11)
        return std::nullopt;
    return SizeOf(info.info.x11.display, info.info.x11.window);
}

}
