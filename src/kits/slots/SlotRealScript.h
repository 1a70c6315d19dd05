#pragma once

#include "kits/slots/SlotStructureClass.h"

namespace engine::sound {
class AudioSource;
}

namespace kits {

class SlotGameManager;
class SlotItemScript;

// A reel. Two filler strips scroll without end while it turns. The answer strip carries the three symbols of
// the result and comes into the window when the reel stops. Each reel stops the next one.
class SlotRealScript final : public Component {
    COMPONENT(SlotRealScript)

public:
    void MakeItems(); // fills the filler strips
    void StartSlotMove();
    void SetSlotsAnswer(const SlotStructureClass::RealValueClass& valueClass);
    // Brings the result into the window, at any speed, and then stops the next reel.
    void StopSlots();
    // Puts the reel back to rest at once, without a result.
    void StopRealError();
    // Lights an item of the result, if this reel's stop belongs to the pay line.
    void ShowWinItemAnimation(int lineNumber, int itemIndex);
    void SetVolume(float volume);

protected:
    void OnFrame() override;

private:
    Ref<SlotGameManager> Machine() const;
    bool HasThreeReels() const;
    void PutOnStrip(const Ref<SceneObject>& strip, const std::vector<std::string>& symbols);
    std::string AnySymbol() const;
    void StackAbove(const Ref<SceneObject>& strip);
    void Move(bool withAnswer);
    Routine MoveSlots();
    Routine StoppingSlots();

    std::vector<Ref<SceneObject>> m_allReels; // the two filler strips
    Ref<SceneObject> m_answerReel;
    Ref<SlotRealScript> m_nextSlot; // null on the last reel
    int m_myIndex = 0;

    float m_moveSpeed = 0;             // units per second, downwards
    bool m_isAMiddleStop = false;      // of three reels: a symbol stands on the middle line
    std::vector<std::string> m_answer; // what the answer strip shows after the stop
    bool m_isReelMoving = false;       // since the first spin
    bool m_notFirstSpin = false;       // the answer strip shows the last result
    Routine m_motion;
};

}
