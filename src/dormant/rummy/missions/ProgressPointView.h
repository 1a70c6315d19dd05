#pragma once

#include "cardGames/missions/Mission.h"
#include "foundation/Callback.h"

namespace rummy {

// A point on a bar of challenges, with the prize that waits there. The bar of private tables among friends
// consists of them.
class ProgressPointView final : public Component {
    COMPONENT(ProgressPointView)

public:
    void Init(const Challenge& challenge, int challengeIndex, const std::string& pointValue,
              Callback<> collectClicked);
    // A prize that was not awarded yet can be collected.
    void MarkAsComplete(bool isAwarded);
    void OnCollect() { m_collectClicked(); }

private:
    Ref<ui::LabelBase> m_coinsText;
    Ref<SceneObject> m_goodsHolder;
    Ref<ui::LabelBase> m_pointText;
    Ref<SceneObject> m_completeSign;
    Ref<SceneObject> m_collectButton;
    Callback<> m_collectClicked;
};

}
