#pragma once

#include "kits/slots/SlotStructureClass.h"

namespace kits {

class SlotGameManager;

// Shows what a spin has won: the pay lines one by one, the total and a big win. The next spin may begin at
// any time, and ends whatever still runs.
class SlotWinView final : public Component {
    COMPONENT(SlotWinView)

public:
    using Spin = SlotStructureClass::SpinThreeReelsSlotClass;

    int LineCount() const { return int(m_winLineSequence.size()); }
    void ShowText(const std::string& text); // in place of the pay line
    void ShowFreeGames(const Spin& spin);   // how many are left
    void Clear();                           // A new spin begins.
    void Stop();                            // There was an error.
    // Ends when the next spin may begin by itself. Without `isDetailed` it shows all lines at once.
    Routine ShowScoreLines(Spin spin, bool isDetailed, bool isBigWin);

private:
    void TurnOffScoreLines();
    void ShowLine(int line, const Spin& spin);
    void LightItems(int line);
    void LightFreeGames(const Spin& spin);
    void ShowSummary(const Spin& spin, bool lightsItems);
    Routine ShowTotalWin(int total);
    Routine ShowBigWin(int amount, int spin);
    Routine ShowWinCountOnLoop(Spin spin);

    std::vector<SlotStructureClass::WinLineElements> m_winLineSequence;
    Ref<SceneObject> m_scoreLinesParent; // a graphic for each pay line
    Ref<ui::Label> m_paylineResultText;
    Ref<ui::Label> m_totalResultText; // its first child is a coin
    Ref<ui::Label> m_bigWinText;
    Ref<SceneObject> m_bigWinPanel;
    std::string m_freeGameSymbol; // wins free games anywhere

    int m_spins = 0;
    Routine m_amountIncrementCor; // the count to the total
    Routine m_loop;
};

}
