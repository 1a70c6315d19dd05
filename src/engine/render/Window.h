#pragma once

#include "engine/core/Geometry.h"
#include "engine/render/Painter.h"

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <utility>
#include <vector>

struct SDL_Window;
union SDL_Event;

namespace engine::render {

// The keys that the game handles. Letters arrive as text events.
enum class Key {
    Other,
    Back, // Escape, or the device's own back key
    Enter,
    Tab,
    Backspace,
    Delete,
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    SelectAll,
    Copy,
    Cut,
    Paste,
};

struct WindowEvent {
    enum class Kind {
        PointerDown,
        PointerUp,
        PointerMove,
        PointerLeft,  // the mouse left the window
        PointersLost, // A button or a finger that is down may be lifted without an event.
        Wheel,
        KeyDown,
        KeyUp,
        Text,
        Composition, // the letters that an input method has so far, in place of those before
        Minimised,
        Restored,
        FocusGained,
        Resized,
        LowMemory,
        CloseRequested, // by the player, who can still be asked
        Quit,           // by a signal or the end of the desktop's session
    };

    Kind kind = Kind::Quit;
    double age = 0;  // of a press: the seconds from it to its Poll; a slow frame holds several back
    int pointer = 0; // the mouse and the first finger are 0
    bool touch = false;
    Vector2 position; // in units of the canvas, from its lower left corner
    Vector2 wheel;    // in notches, up and right
    Key key = Key::Other;
    bool shift = false;
    bool repeated = false; // the key is being held
    std::string text;
};

struct WindowOptions {
    std::string title;
    int width = 1600; // in the desktop's units, which are real pixels unless it scales the window
    int height = 900;
    // Synchronises frames with the display. Benchmarks and runs without a display turn it off.
    bool vsync = true;
    bool fitsScreen = false;      // shrinks if the desktop is too small for it
    bool growsWithScreen = false; // The size is meant for a screen of 1920 x 1080.
    bool isMaximised = false;
    bool fillsScreen = false;
    int monitor = 0; // the first one if it is no longer there
    Pixels icon{};
};

// Returns the canvas size of a window, in units: 1920 x 1080, or larger along one axis.
Vector2 CanvasSize(int width, int height);

// The program's window, its renderer and its input. SDL_VIDEODRIVER=offscreen draws on the graphics
// card without a display, =dummy in software.
class Window {
public:
    explicit Window(const WindowOptions& options);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    Painter& GetPainter() { return *m_painter; }

    // The size in real pixels.
    int Width() const { return m_width; }
    int Height() const { return m_height; }
    Vector2 Canvas() const { return CanvasSize(m_width, m_height); }
    float PixelsPerUnit() const { return float(m_width) / Canvas().x; }

    // Names the display server, the renderer and the graphics card, for a log.
    std::string Description() const;

    bool IsFullScreen() const;
    bool IsMaximised() const; // in full screen, whether it will be so afterwards
    int Monitor() const;
    // The size for WindowOptions. Returns nullopt while the desktop decides it, as in full screen.
    std::optional<std::pair<int, int>> ChosenSize() const;
    // Whether it has the keyboard's focus or the mouse is over it.
    bool HasAttention() const;
    // Returns true once after the system has discarded the window's contents.
    bool HasLostFrame() { return std::exchange(m_lostFrame, false); }
    // Call this when the machine may have slept. Some drivers then lose the contents of render targets, and
    // say nothing.
    void LoseFrame() { m_lostFrame = true; }

    // Returns the events since the last call. If there are none, it waits up to `wait` seconds.
    std::span<const WindowEvent> Poll(double wait = 0);

    // Call this when the player is sent to another program. The next loss of focus then counts as minimised,
    // and its return as restored. Call it with false if that program has not opened.
    void LeaveWithFocus(bool leaves = true) { m_leavesWithFocus = leaves; }

    // Also shows it again if it is minimised. Some window managers only mark it.
    void BringToFront();
    // Marks it on the desktop, as in the list of windows, until the player returns to it.
    void AskForAttention();
    // The player can't see it. After LeaveWithFocus it counts as minimised, but may still be in sight.
    bool IsHidden() const;

    static void AllowScreenSleep(bool allowed);
    // Text events arrive only while text input is on. The area, in canvas units, is where the text is shown;
    // an on-screen keyboard avoids it.
    void StartTextInput(const Rect& area);
    void StopTextInput();

private:
    void Close();
    void Measure();
    void Show(bool isMaximised);
    void ToggleFullScreen();
    void LeaveRefusedFullScreen();
    WindowEvent& Add(WindowEvent::Kind kind);
    double AgeOf(unsigned serverTime);
    void Translate(const SDL_Event& event);
    void OnWindowChanged(uint8_t change);
    void LosePointers();
    Vector2 ToCanvas(float x, float y) const;
    void SetMinimised(bool minimised);
    int FingerNumber(int64_t finger, bool lifted);

    SDL_Window* m_window = nullptr;
    SDL_Renderer* m_renderer = nullptr;
    std::unique_ptr<Painter> m_painter;
    std::vector<WindowEvent> m_events;
    std::optional<unsigned> m_serverTime; // of the event that is being translated
    std::optional<unsigned> m_leastLag;
    unsigned m_lastPoll = 0;
    std::optional<unsigned> m_resizedAt; // until the new size has been checked
    std::vector<int64_t> m_fingers;      // by pointer number
    int m_width = 0;
    int m_height = 0;
    bool m_minimised = false;
    bool m_leavesWithFocus = false;
    bool m_lostFrame = false;
    bool m_isShortcut = false; // a shortcut is being held
    bool m_isComposing = false;
};

}
