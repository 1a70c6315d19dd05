#pragma once

namespace rummy {

// Leads from the album's packs, which may hold bingo balls, to bingo. The album shows it while bingo runs.
class BingoAlbumButtonView final : public Component {
    COMPONENT(BingoAlbumButtonView)

public:
    void OnClick();

protected:
    void OnEnabled() override;
};

}
