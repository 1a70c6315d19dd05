#include "engine/render/Window.h"

#include "engine/core/Error.h"
#include "engine/render/FullScreen.h"
#include "engine/render/Wayland.h"
#include "engine/render/X11.h"

#include <SDL.h>

namespace engine::render {

namespace {

constexpr float canvasWidth = 1920;
constexpr float canvasHeight = 1080;

// Ctrl with Alt is AltGr on some systems, which types letters.
bool IsShortcut(const SDL_Keysym& key)
{
    return (key.mod & (KMOD_CTRL | KMOD_GUI)) != 0 && (key.mod & KMOD_ALT) == 0;
}

bool IsForFullScreen(const SDL_Keysym& key)
{
    return key.sym == SDLK_F11 || (key.sym == SDLK_RETURN && (key.mod & KMOD_ALT) != 0);
}

// In a layout without Latin letters, a shortcut is the key that has its letter on a US keyboard.
SDL_Keycode LatinLetter(const SDL_Keysym& key)
{
    const bool isAscii = key.sym > 0 && key.sym < 128;
    const bool isLetterKey = key.scancode >= SDL_SCANCODE_A && key.scancode <= SDL_SCANCODE_Z;
    return !isAscii && isLetterKey ? SDLK_a + (key.scancode - SDL_SCANCODE_A) : key.sym;
}

Key ToKey(const SDL_Keysym& key)
{
    if (IsShortcut(key)) {
        switch (LatinLetter(key)) {
        case SDLK_a:
            return Key::SelectAll;
        case SDLK_c:
            return Key::Copy;
        case SDLK_x:
            return Key::Cut;
        case SDLK_v:
            return Key::Paste;
        default:
            break;
        }
    }
    if (IsForFullScreen(key))
        return Key::Other;
    switch (key.sym) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK:
        return Key::Back;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
        return Key::Enter;
    case SDLK_TAB:
        return Key::Tab;
    case SDLK_BACKSPACE:
        return Key::Backspace;
    case SDLK_DELETE:
        return Key::Delete;
    case SDLK_LEFT:
        return Key::Left;
    case SDLK_RIGHT:
        return Key::Right;
    case SDLK_UP:
        return Key::Up;
    case SDLK_DOWN:
        return Key::Down;
    case SDLK_HOME:
        return Key::Home;
    case SDLK_END:
        return Key::End;
    default:
        return Key::Other;
    }
}

// Keeps the shape, and leaves room for the title bar and the borders.
SDL_Point SizeFor(const WindowOptions& options, int monitor)
{
    constexpr SDL_Point frame{16, 80};
    SDL_Rect desktop{};
    double scale = 1;
    if (options.fitsScreen && SDL_GetDisplayUsableBounds(monitor, &desktop) == 0) {
        if (options.growsWithScreen)
            scale = std::max(1.0, std::min(desktop.w / 1920.0, desktop.h / 1080.0));
        scale = std::min({scale, double(desktop.w - frame.x) / options.width,
                          double(desktop.h - frame.y) / options.height});
    }
    return {int(std::lround(options.width * scale)), int(std::lround(options.height * scale))};
}

void SetIcon(SDL_Window* window, Pixels icon)
{
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(icon.bytes.data(), icon.width, icon.height, 32,
                                                              icon.width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

}

Vector2 CanvasSize(int width, int height)
{
    float shape = float(std::max(width, 1)) / float(std::max(height, 1));
    if (shape > canvasWidth / canvasHeight)
        return {canvasHeight * shape, canvasHeight};
    return {canvasWidth, canvasWidth / shape};
}

Window::Window(const WindowOptions& options)
{
    // The desktop names the game by these in its sound mixer, and as what keeps the screen awake.
    SDL_SetHint(SDL_HINT_APP_NAME, options.title.c_str());
    SDL_SetHint(SDL_HINT_AUDIO_DEVICE_STREAM_NAME, options.title.c_str());
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    // Turn off the emulation of mouse by touch and vice versa, so that no event is reported twice.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1"); // Otherwise long compositions come in pieces.
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");   // until AllowScreenSleep forbids it
    // Otherwise a click on the window's cross could not be told from a signal.
    SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0");
    // Otherwise KDE stops the effects of the whole desktop while the game runs.
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    // A desktop that scales its windows shows those of X11 blurred. The library would try X11 first, and end
    // with an invisible window. The caller's SDL_VIDEODRIVER counts more than this.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, SDL_getenv("WAYLAND_DISPLAY") ? "wayland,x11" : "x11");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        throw Error("No display: start the game on a desktop, or with SDL_VIDEODRIVER=offscreen to run it "
                    "without one");

    const int monitor = options.monitor < SDL_GetNumVideoDisplays() ? options.monitor : 0;
    const SDL_Point size = SizeFor(options, monitor);
    // The window stays hidden for now, because the library recreates it for the renderer.
    uint32_t flags = SDL_WINDOW_HIDDEN | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    if (options.fillsScreen)
        flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
    const int place = int(SDL_WINDOWPOS_CENTERED_DISPLAY(monitor));
    m_window = SDL_CreateWindow(options.title.c_str(), place, place, size.x, size.y, flags);
    if (m_window)
        m_renderer = SDL_CreateRenderer(m_window, -1, options.vsync ? SDL_RENDERER_PRESENTVSYNC : 0);
    if (!m_renderer) {
        std::string reason = SDL_GetError();
        Close();
        throw Error("Cannot open a window (" + reason +
                    "): SDL_RENDER_DRIVER=software does without the graphics card");
    }
    x11::SurviveErrors();
    SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);
    wayland::Listen(m_window);
    SDL_SetWindowMinimumSize(m_window, 480, 270);
    if (!options.icon.IsEmpty())
        SetIcon(m_window, options.icon);
    Show(options.isMaximised);
    SDL_StopTextInput();
    m_painter = std::make_unique<Painter>(m_renderer);
    Measure();
}

Window::~Window()
{
    m_painter.reset();
    Close();
}

void Window::Close()
{
    if (m_renderer)
        SDL_DestroyRenderer(m_renderer);
    if (m_window)
        SDL_DestroyWindow(m_window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::Measure()
{
    int width = 0;
    int height = 0;
    SDL_GetRendererOutputSize(m_renderer, &width, &height);
    if (width > 0 && height > 0) { // a minimised window has no size
        m_width = width;
        m_height = height;
    }
}

std::string Window::Description() const
{
    SDL_RendererInfo renderer{};
    SDL_GetRendererInfo(m_renderer, &renderer);
    std::string text = std::string(SDL_GetCurrentVideoDriver()) + ", " + renderer.name;
    if (!text.ends_with("software")) {
        constexpr unsigned nameOfCard = 0x1F01; // GL_RENDERER
        using GetString = const char* (*)(unsigned);
        const auto getString = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
        if (const char* card = getString ? getString(nameOfCard) : nullptr)
            text += std::string(" on ") + card;
    }
    return text;
}

bool Window::HasAttention() const
{
    return (SDL_GetWindowFlags(m_window) & (SDL_WINDOW_INPUT_FOCUS | SDL_WINDOW_MOUSE_FOCUS)) != 0;
}

bool Window::IsFullScreen() const
{
    return (SDL_GetWindowFlags(m_window) & SDL_WINDOW_FULLSCREEN) != 0;
}

bool Window::IsMaximised() const
{
    return render::IsMaximised(m_window);
}

int Window::Monitor() const
{
    return std::max(SDL_GetWindowDisplayIndex(m_window), 0);
}

std::optional<std::pair<int, int>> Window::ChosenSize() const
{
    if (IsFullScreen() || IsMaximised() || m_minimised)
        return std::nullopt;
    std::pair<int, int> size;
    SDL_GetWindowSize(m_window, &size.first, &size.second);
    return size;
}

void Window::ToggleFullScreen()
{
    SetFullScreen(m_window, !IsFullScreen());
}

// SDL takes the size of the screen before the window manager has answered.
void Window::LeaveRefusedFullScreen()
{
    constexpr unsigned timeToAnswer = 1000;
    if (!m_resizedAt || SDL_GetTicks() - *m_resizedAt < timeToAnswer)
        return;
    m_resizedAt.reset();
    int width = 0;
    SDL_GetWindowSize(m_window, &width, nullptr);
    const auto size = x11::SizeOnScreen(m_window);
    if (!IsFullScreen() || !size || size->width == width)
        return;
    ToggleFullScreen();
    SDL_SetWindowSize(m_window, size->width, size->height);
}

// Positions come as fractions of the window, since its own units need not be pixels.
Vector2 Window::ToCanvas(float x, float y) const
{
    return Vector2{x, 1 - y} * Canvas();
}

std::span<const WindowEvent> Window::Poll(double wait)
{
    m_events.clear();
    SDL_Event event;
    if (wait > 0 && SDL_WaitEventTimeout(&event, int(std::ceil(wait * 1000))))
        Translate(event);
    while (SDL_PollEvent(&event))
        Translate(event);
    const auto pressTimes = wayland::TakePressTimes();
    auto time = pressTimes.begin();
    for (WindowEvent& each : m_events)
        if (each.kind == WindowEvent::Kind::PointerDown && time != pressTimes.end())
            each.age = AgeOf(*time++);
    m_lastPoll = SDL_GetTicks();
    LeaveRefusedFullScreen();
    return m_events;
}

// SDL only knows when it fetched an event. In a slow frame that is the same for all, and two separate clicks
// would look like a double one. So the times are the display server's, whose clock has a start of its own:
// the event that came fastest tells by how much the clocks differ.
double Window::AgeOf(unsigned serverTime)
{
    const unsigned now = SDL_GetTicks();
    const unsigned lag = now - serverTime; // These wrap around.
    if (!m_leastLag || int(lag - *m_leastLag) < 0)
        m_leastLag = lag;
    return std::min(lag - *m_leastLag, now - m_lastPoll) / 1000.0;
}

WindowEvent& Window::Add(WindowEvent::Kind kind)
{
    m_events.emplace_back();
    m_events.back().kind = kind;
    m_events.back().age = m_serverTime ? AgeOf(*m_serverTime) : 0;
    return m_events.back();
}

void Window::Translate(const SDL_Event& event)
{
    using Kind = WindowEvent::Kind;
    auto fromMouse = [this](int x, int y) {
        int width = 1;
        int height = 1;
        SDL_GetWindowSize(m_window, &width, &height);
        return ToCanvas(float(x) / float(width), float(y) / float(height));
    };

    switch (event.type) {
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
        if (event.button.button != SDL_BUTTON_LEFT) // The others have no use in the game.
            break;
        auto& pointer = Add(event.type == SDL_MOUSEBUTTONDOWN ? Kind::PointerDown : Kind::PointerUp);
        pointer.position = fromMouse(event.button.x, event.button.y);
        break;
    }
    case SDL_MOUSEMOTION:
        Add(Kind::PointerMove).position = fromMouse(event.motion.x, event.motion.y);
        break;
    case SDL_MOUSEWHEEL: {
        auto& wheel = Add(Kind::Wheel);
        wheel.position = fromMouse(event.wheel.mouseX, event.wheel.mouseY);
        wheel.wheel = {event.wheel.preciseX, event.wheel.preciseY};
        if (event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED)
            wheel.wheel = wheel.wheel * -1;
        break;
    }
    case SDL_FINGERDOWN:
    case SDL_FINGERUP:
    case SDL_FINGERMOTION: {
        auto& finger = Add(event.type == SDL_FINGERDOWN ? Kind::PointerDown
                           : event.type == SDL_FINGERUP ? Kind::PointerUp
                                                        : Kind::PointerMove);
        finger.position = ToCanvas(event.tfinger.x, event.tfinger.y);
        finger.pointer = FingerNumber(event.tfinger.fingerId, event.type == SDL_FINGERUP);
        finger.touch = true;
        break;
    }
    case SDL_KEYDOWN:
    case SDL_KEYUP: {
        auto& key = Add(event.type == SDL_KEYDOWN ? Kind::KeyDown : Kind::KeyUp);
        key.key = ToKey(event.key.keysym);
        key.shift = (event.key.keysym.mod & KMOD_SHIFT) != 0;
        key.repeated = event.key.repeat != 0;
        m_isShortcut = key.kind == Kind::KeyDown && IsShortcut(event.key.keysym);
        if (key.kind == Kind::KeyDown && !key.repeated && IsForFullScreen(event.key.keysym))
            ToggleFullScreen();
        break;
    }
    case SDL_TEXTINPUT:
        m_isComposing = false;
        if (!m_isShortcut) // Some layouts report the letter of a shortcut as text too.
            Add(Kind::Text).text = event.text.text;
        break;
    case SDL_TEXTEDITING:
    case SDL_TEXTEDITING_EXT: {
        auto& letters = Add(Kind::Composition).text;
        letters = event.type == SDL_TEXTEDITING ? event.edit.text : event.editExt.text;
        m_isComposing = !letters.empty();
        if (event.type == SDL_TEXTEDITING_EXT)
            SDL_free(event.editExt.text);
        break;
    }
    case SDL_SYSWMEVENT: // comes before SDL's own translation
        m_serverTime = x11::TimeOf(*event.syswm.msg);
        break;
    case wayland::gestureTaken:
        LosePointers();
        break;
    case SDL_WINDOWEVENT:
        OnWindowChanged(event.window.event);
        break;
    case SDL_APP_DIDENTERBACKGROUND:
        SetMinimised(true);
        break;
    case SDL_APP_DIDENTERFOREGROUND:
        SetMinimised(false);
        break;
    case SDL_APP_LOWMEMORY:
        Add(Kind::LowMemory);
        break;
    case SDL_QUIT:
        Add(Kind::Quit);
        break;
    default:
        break;
    }
}

void Window::OnWindowChanged(uint8_t change)
{
    using Kind = WindowEvent::Kind;
    switch (change) {
    case SDL_WINDOWEVENT_SIZE_CHANGED:
        Measure();
        m_resizedAt = SDL_GetTicks();
        Add(Kind::Resized);
        [[fallthrough]];
    case SDL_WINDOWEVENT_EXPOSED:
        m_lostFrame = true;
        break;
    case SDL_WINDOWEVENT_MINIMIZED:
        SetMinimised(true);
        break;
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_MAXIMIZED:
        SetMinimised(false);
        break;
    case SDL_WINDOWEVENT_FOCUS_GAINED:
        Add(Kind::FocusGained);
        SetMinimised(false);
        break;
    case SDL_WINDOWEVENT_FOCUS_LOST:
        LosePointers();
        if (std::exchange(m_leavesWithFocus, false))
            SetMinimised(true);
        break;
    case SDL_WINDOWEVENT_CLOSE:
        Add(Kind::CloseRequested);
        break;
    case SDL_WINDOWEVENT_LEAVE:
        Add(Kind::PointerLeft);
        break;
    default:
        break;
    }
}

void Window::LosePointers()
{
    Add(WindowEvent::Kind::PointersLost);
    m_fingers.clear();
}

// A minimised window can come back as "restored" or "maximised", and it can also be maximised without having
// been minimised.
void Window::SetMinimised(bool minimised)
{
    if (minimised == m_minimised)
        return;
    m_minimised = minimised;
    Add(minimised ? WindowEvent::Kind::Minimised : WindowEvent::Kind::Restored);
}

int Window::FingerNumber(int64_t finger, bool lifted)
{
    constexpr int64_t none = -1;
    auto place = std::find(m_fingers.begin(), m_fingers.end(), finger);
    if (place == m_fingers.end())
        place = std::find(m_fingers.begin(), m_fingers.end(), none);
    if (place == m_fingers.end())
        place = m_fingers.insert(place, finger);
    *place = lifted ? none : finger;
    return int(place - m_fingers.begin());
}

// A window that was hidden in its maximised state would come back with its former size.
void Window::Show(bool isMaximised)
{
    SDL_ShowWindow(m_window);
    if (isMaximised)
        Maximise(m_window);
}

void Window::BringToFront()
{
    // Under Wayland no program can raise its window, or bring it back when it is minimised. But one that has
    // just appeared is in front.
    if (std::string_view(SDL_GetCurrentVideoDriver()) == "wayland") {
        const bool wasMaximised = IsMaximised();
        if (wasMaximised)
            SDL_RestoreWindow(m_window);
        SDL_HideWindow(m_window);
        return Show(wasMaximised);
    }
    if (SDL_GetWindowFlags(m_window) & SDL_WINDOW_MINIMIZED) {
        // A window on another desktop counts as minimised, too. Under X11, SDL_RestoreWindow would wait until
        // the player goes there.
        if (x11::Activate(m_window))
            return;
        SDL_RestoreWindow(m_window);
    }
    SDL_RaiseWindow(m_window);
}

void Window::AskForAttention()
{
    if (!(SDL_GetWindowFlags(m_window) & SDL_WINDOW_INPUT_FOCUS))
        SDL_FlashWindow(m_window, SDL_FLASH_UNTIL_FOCUSED);
}

bool Window::IsHidden() const
{
    return (SDL_GetWindowFlags(m_window) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)) != 0;
}

void Window::AllowScreenSleep(bool allowed)
{
    if (wayland::AllowScreenSleep(allowed))
        return;
    if (allowed)
        SDL_EnableScreenSaver();
    else
        SDL_DisableScreenSaver();
}

void Window::StartTextInput(const Rect& area)
{
    int width = 0;
    int height = 0;
    SDL_GetWindowSize(m_window, &width, &height);
    float scale = float(width) / Canvas().x;
    SDL_Rect place{int(area.x * scale), height - int(area.Top() * scale), int(area.width * scale),
                   int(area.height * scale)};
    SDL_SetTextInputRect(&place);
    SDL_StartTextInput();
    // Only now does the library deliver what was being composed when the last input ended. Its field has it.
    if (std::exchange(m_isComposing, false)) {
        SDL_PumpEvents();
        SDL_FlushEvents(SDL_TEXTEDITING, SDL_TEXTINPUT);
    }
}

void Window::StopTextInput()
{
    SDL_StopTextInput();
}

}
