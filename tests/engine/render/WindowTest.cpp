/*
 * Feeds made-up SDL events to real windows and checks what Poll makes of them, along with canvas
 * size, full screen and start-up errors. After puts the events into SDL's queue and returns what
 * the window reports for them. State carries over from one event to the next, such as the numbers
 * of the fingers, whether the window is minimised and what is being composed, so the order of
 * events is part of each such test.
 */
#include "engine/render/Window.h"

#include "engine/render/Wayland.h"
#include "support/ErrorText.h"

#include <SDL.h>

using namespace engine;
using namespace engine::render;

namespace {

using Kind = WindowEvent::Kind;

SDL_Event Finger(uint32_t type, int64_t finger)
{
    SDL_Event event{};
    event.type = type;
    // SDL gives the place of a finger as a fraction of the window, not in pixels.
    event.tfinger = {type, 0, 1, finger, 0.25F, 0.25F, 0, 0, 1, 0};
    return event;
}

SDL_Event MouseButton(uint32_t type, uint8_t button)
{
    SDL_Event event{};
    event.type = type;
    event.button.button = button;
    event.button.x = 100;
    event.button.y = 500;
    return event;
}

SDL_Event WindowNotice(uint8_t notice)
{
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = notice;
    return event;
}

std::vector<WindowEvent> After(Window& window, std::vector<SDL_Event> events)
{
    // Empties the queue first, so that notices from opening the window are not taken for answers
    // to the events below.
    window.Poll();
    for (SDL_Event& event : events)
        SDL_PushEvent(&event);
    auto result = window.Poll();
    return {result.begin(), result.end()};
}

}

TEST(Window, CanvasGrowsAlongOneAxis)
{
    EXPECT_EQ(CanvasSize(2340, 1080), (Vector2{2340, 1080}));
    // The canvas is at least 1920 by 1080. This shape is narrower than 16:9, so the width stays
    // and the height grows to 1920 * 768 / 1024 = 1440.
    EXPECT_EQ(CanvasSize(1024, 768), (Vector2{1920, 1440}));
    EXPECT_EQ(CanvasSize(960, 540), (Vector2{1920, 1080}));
}

TEST(Window, PlacesCountUnitsFromTheLowerLeftCorner)
{
    Window window({"test", 960, 540, false});
    EXPECT_EQ(window.PixelsPerUnit(), 0.5F);
    auto events = After(window, {MouseButton(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_LEFT)});
    ASSERT_EQ(events.size(), 1U);
    EXPECT_EQ(events[0].kind, Kind::PointerDown);
    // At half a pixel per unit, 100 pixels are 200 units. SDL counts from the top, so y is (540 -
    // 500) / 0.5 = 80.
    EXPECT_NEAR(events[0].position.x, 200, 0.01F);
    EXPECT_NEAR(events[0].position.y, 80, 0.01F);
}

TEST(Window, OnlyTheLeftMouseButtonIsReported)
{
    Window window({"test", 960, 540, false});
    const auto events = After(window, {MouseButton(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_RIGHT),
                                       MouseButton(SDL_MOUSEBUTTONDOWN, SDL_BUTTON_LEFT),
                                       MouseButton(SDL_MOUSEBUTTONUP, SDL_BUTTON_RIGHT),
                                       MouseButton(SDL_MOUSEBUTTONUP, SDL_BUTTON_LEFT)});
    // The right button is let go while the left one is down, which must not end the press.
    ASSERT_EQ(events.size(), 2U);
    EXPECT_EQ(events[0].kind, Kind::PointerDown);
    EXPECT_EQ(events[1].kind, Kind::PointerUp);
}

TEST(Window, FingersKeepTheirNumbers)
{
    Window window({"test", 960, 540, false});
    auto events =
        After(window, {Finger(SDL_FINGERDOWN, 71), Finger(SDL_FINGERDOWN, 72), Finger(SDL_FINGERUP, 71),
                       Finger(SDL_FINGERMOTION, 72), Finger(SDL_FINGERDOWN, 73)});
    std::vector<int> numbers;
    for (const auto& event : events)
        numbers.push_back(event.pointer);
    // Finger 71 gets 0 and 72 gets 1, which it keeps after 71 has left. The free 0 then goes to
    // 73.
    EXPECT_EQ(numbers, (std::vector{0, 1, 0, 1, 0}));
}

TEST(Window, TheFingerAfterALostOneIsTheFirstAgain)
{
    Window window({"test", 960, 540, false});
    SDL_Event taken{};
    taken.type = wayland::gestureTaken;
    const auto events = After(window, {Finger(SDL_FINGERDOWN, 71), taken, Finger(SDL_FINGERDOWN, 72)});
    ASSERT_EQ(events.size(), 3U);
    EXPECT_EQ(events[1].kind, Kind::PointersLost);
    // Finger 71 was never reported as lifted, so losing the pointers has to free its number.
    EXPECT_EQ(events[2].pointer, 0);
}

TEST(Window, RemembersInFullScreenThatItWasMaximised)
{
    const Window window({.title = "test", .isMaximised = true, .fillsScreen = true});
    EXPECT_TRUE(window.IsFullScreen());
    EXPECT_TRUE(window.IsMaximised());
}

TEST(Window, ComesBackOnceHoweverItComesBack)
{
    Window window({"test", 960, 540, false});
    auto events =
        After(window, {WindowNotice(SDL_WINDOWEVENT_MAXIMIZED), WindowNotice(SDL_WINDOWEVENT_MINIMIZED),
                       WindowNotice(SDL_WINDOWEVENT_MAXIMIZED), WindowNotice(SDL_WINDOWEVENT_RESTORED)});
    // The first notice comes while the window is visible and changes nothing. After the minimising
    // either of the last two would bring it back, and only the first of them may be reported.
    ASSERT_EQ(events.size(), 2U);
    EXPECT_EQ(events[0].kind, Kind::Minimised);
    EXPECT_EQ(events[1].kind, Kind::Restored);
}

TEST(Window, LeavesWithItsFocusOnlyForAnotherProgram)
{
    Window window({"test", 960, 540, false});
    const auto kinds = [&] {
        std::vector<Kind> kinds;
        for (const auto& event : After(window, {WindowNotice(SDL_WINDOWEVENT_FOCUS_LOST),
                                                WindowNotice(SDL_WINDOWEVENT_FOCUS_GAINED)}))
            kinds.push_back(event.kind);
        return kinds;
    };
    EXPECT_EQ(kinds(), (std::vector{Kind::PointersLost, Kind::FocusGained}));
    // Holds for the next loss of focus only; the third round shows that it has worn off.
    window.LeaveWithFocus();
    EXPECT_EQ(kinds(), (std::vector{Kind::PointersLost, Kind::Minimised, Kind::FocusGained, Kind::Restored}));
    EXPECT_EQ(kinds(), (std::vector{Kind::PointersLost, Kind::FocusGained}));
}

TEST(Window, ShrinksToFitTheScreenAndKeepsItsShape)
{
    const Window window(
        {.title = "test", .width = 16000, .height = 9000, .vsync = false, .fitsScreen = true});
    SDL_Rect screen{};
    SDL_GetDisplayUsableBounds(0, &screen);
    EXPECT_LT(window.Width(), screen.w);
    EXPECT_LT(window.Height(), screen.h);
    // Rounding to whole pixels may shift the height by one.
    EXPECT_NEAR(window.Height(), window.Width() * 9 / 16, 1);
}

TEST(Window, ShortcutsWorkInEveryLayoutAndTypeNothing)
{
    const auto press = [](SDL_Scancode position, SDL_Keycode letter, uint16_t modifiers) {
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym = {position, letter, modifiers, 0};
        return event;
    };
    SDL_Event text{};
    text.type = SDL_TEXTINPUT;
    SDL_strlcpy(text.text.text, "м", sizeof text.text.text);

    Window window({"test", 960, 540, false});
    const auto events = After(window, {press(SDL_SCANCODE_V, U'м', KMOD_LCTRL), text, // Russian
                                       press(SDL_SCANCODE_A, 'q', KMOD_LCTRL),        // French
                                       press(SDL_SCANCODE_V, U'м', KMOD_NONE), text});
    // Ctrl+V types a letter that is not Latin in the Russian layout, so the position of the key
    // decides. In the French one the key at the place of A types q, and the letter decides, so it
    // is no shortcut for A. The text that follows Ctrl is dropped, which leaves three keys and one
    // text.
    ASSERT_EQ(events.size(), 4U);
    EXPECT_EQ(events[0].key, Key::Paste);
    EXPECT_EQ(events[1].key, Key::Other);
    EXPECT_EQ(events[3].text, "м");
}

TEST(Window, WhatWasComposedForTheLastFieldDoesNotReachTheNextOne)
{
    SDL_Event text{};
    text.type = SDL_TEXTINPUT;
    SDL_strlcpy(text.text.text, "글", sizeof text.text.text);
    SDL_Event composition{};
    composition.type = SDL_TEXTEDITING;
    SDL_strlcpy(composition.edit.text, "글", sizeof composition.edit.text);

    Window window({"test", 960, 540, false});
    const auto events = After(window, {composition});
    ASSERT_EQ(events.size(), 1U);
    EXPECT_EQ(events[0].kind, WindowEvent::Kind::Composition);
    EXPECT_EQ(events[0].text, "글");
    // The text is in the queue before the new field starts. The first time it still belongs to the
    // composition and is dropped; the second time nothing is being composed and it gets through.
    for (const size_t heard : {0U, 1U}) {
        SDL_PushEvent(&text);
        window.StartTextInput({0, 0, 100, 50});
        EXPECT_EQ(window.Poll().size(), heard);
    }
}

TEST(Window, MissingDisplayTellsHowToMendIt)
{
    const char* given = SDL_getenv("SDL_VIDEODRIVER");
    // The variable holds for the whole process, so it is set back afterwards or later windows
    // could not open. If it was not set before, it becomes dummy.
    std::string driver = given ? given : "dummy";
    SDL_setenv("SDL_VIDEODRIVER", "absent", 1);
    const std::string told = ErrorText([] { Window window({"test", 960, 540, false}); });
    SDL_setenv("SDL_VIDEODRIVER", driver.c_str(), 1);
    EXPECT_NE(told.find("SDL_VIDEODRIVER=offscreen"), std::string::npos) << told;
}
