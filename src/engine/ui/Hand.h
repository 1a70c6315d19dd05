#pragma once

#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

#include <limits>
#include <optional>
#include <string>

namespace engine::ui {

// Tells the clicks that a player means from those that were on their way when something else appeared, or was
// uncovered, under the pointer.
//
// Nobody reacts at once, and a hand that clicks in one place goes on for a while. So what is new there takes
// a press only when that hand has paused or moved, or has been clicking there in vain for a while. What the
// hand was clicking takes every press, and so does a copy that has replaced it. Only the second half of a
// slow double-click reaches neither what lies behind a closed popup nor what Toggles. A hand that was on its
// way to something can't stop either, so what is new on the screen takes no press at all for a moment. Each
// pointer has a hand of its own, and the keys have one.
class Hand {
public:
    static constexpr double always = -std::numeric_limits<double>::infinity();

    // Returns whether a press is meant for the object that would receive it, and remembers the press. All
    // that lies on the screen has been in sight since `screenSince` at most.
    bool Press(const Ref<SceneObject>& receiver, Vector2 place, double time, double screenSince = always);
    bool Means(const Ref<SceneObject>& receiver, Vector2 place, double time,
               double screenSince = always) const;
    double PressTime() const { return m_time; } // of the last press, meant or not

    // The pointer is over this object, which came there by itself at that time, or has always been there.
    void Find(const Ref<SceneObject>& receiver, double since);
    // What is under the pointer means something new from now on.
    void Renew(double time);

private:
    // Copies on one canvas are the same thing, because a list may be built anew under the pointer.
    struct Thing {
        explicit Thing(Ref<SceneObject> object = {});
        bool operator==(const Thing&) const = default;

        Ref<SceneObject> canvas;
        std::string path;
    };

    bool HasPaused(double time) const;

    std::optional<Thing> m_clicked; // the last one
    std::optional<Thing> m_pressed; // at the last press that was meant; there may have been nothing
    Vector2 m_place;                // of the last press
    double m_time = always;
    double m_meantAt = always; // when the last one of those was that were meant
    double m_rhythm = 0;       // the time between the last two presses on one thing

    Thing m_under;
    double m_underSince = always;
    double m_foundAt = always; // when it came there, by itself or by a movement of the pointer
};

// Marks a button that spends something without a question. It takes no press before the player can have read
// it. However long and however often a hand has clicked there, it has to pause or move before that, too.
// Where the price is known before the button comes, no time is needed to read it, and only the second half of
// a slow double-click is refused.
//
//     <button text="Pay" click="..."><SpendsAtOnce/></button>
//     <button text="Again" click="..."><SpendsAtOnce readingTime="0"/></button>
class SpendsAtOnce final : public Component {
    COMPONENT(SpendsAtOnce)

public:
    bool IsRead(double time) const;
    bool HasToBeRead() const { return m_readingTime > 0; }

protected:
    void OnEnabled() override;

private:
    float m_readingTime = 1;
    double m_inSightSince = 0;
};

// Marks what opens and closes something. A double-click on it counts once.
class Toggles final : public Component {
    COMPONENT(Toggles)
};

// Returns the object that receives a press on this one, or null.
Ref<SceneObject> PressReceiverOf(const Ref<SceneObject>& hit);

}
