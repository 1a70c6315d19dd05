#pragma once

#include "features/bingo/BaseBingoController.h"

namespace features::bingo {

// What one of the boosters does with the tiles that the player clicks while it is selected.
class BoosterControllerBase : public Owner {
public:
    BoosterControllerBase(BaseBingoController& controller, std::string_view type)
        : type(type), m_controller(controller)
    {
    }

    const std::string_view type;

    virtual bool IsTileValid(const BingoTierModel& tier, int tile) const = 0;
    virtual Task<> OnTileClick(int tierIndex, int tileIndex) = 0; // is called with valid tiles only
    virtual void OnDeselected() {}

protected:
    // The controller's own operations for its boosters.
    [[nodiscard]] InteractionLock LockInteraction() const { return m_controller.LockInteraction(); }
    template <class Result>
    Task<std::optional<Result>> SendAction(Query<Result> query) const
    {
        return m_controller.SendAction(std::move(query));
    }
    void Play(Task<> sequence) const { m_controller.Play(std::move(sequence)); }
    void SetCount(int balance) const;
    Ref<BingoLounge> Lounge() const { return m_controller.m_lounge; }
    // Returns null, and logs it, if the server names a tile that doesn't exist.
    BingoTierModel* Tier(int tierIndex, std::initializer_list<int> tiles) const;
    // Credits what the update brings. Returns false if there is no such card.
    bool Accept(TierUpdateDataModel& update) const;
    Task<> ShowUpdate(TierUpdateDataModel update) const;

    BaseBingoController& m_controller;
};

// Marks any tile.
class JokerBoosterController final : public BoosterControllerBase {
public:
    explicit JokerBoosterController(BaseBingoController& controller)
        : BoosterControllerBase(controller, BingoGoodsExtension::joker)
    {
    }
    bool IsTileValid(const BingoTierModel& tier, int tile) const override;
    Task<> OnTileClick(int tierIndex, int tileIndex) override;

private:
    Task<> UseJokerRoutine(BingoUseJokerBoosterModel use);
};

// Links two tiles of a card, so that they are marked together.
class MagnetBoosterController final : public BoosterControllerBase {
public:
    explicit MagnetBoosterController(BaseBingoController& controller)
        : BoosterControllerBase(controller, BingoGoodsExtension::magnet)
    {
    }
    bool IsTileValid(const BingoTierModel& tier, int tile) const override;
    Task<> OnTileClick(int tierIndex, int tileIndex) override;
    void OnDeselected() override { m_lastTile = noTile; }

private:
    Task<> UseMagnetRoutine(BingoUseMagnetBoosterModel use);

    int m_lastTier = 0; // of the first tile, while the player chooses the second
    int m_lastTile = noTile;
};

// Melts the ice on a tile.
class BlockBreakerBoosterController final : public BoosterControllerBase {
public:
    explicit BlockBreakerBoosterController(BaseBingoController& controller)
        : BoosterControllerBase(controller, BingoGoodsExtension::blockBreaker)
    {
    }
    bool IsTileValid(const BingoTierModel& tier, int tile) const override;
    Task<> OnTileClick(int tierIndex, int tileIndex) override;

private:
    Task<> UseBlockBreakerRoutine(BingoUseBlockBreakerBoosterModel use);
};

}
