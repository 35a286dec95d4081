using Gantry;
using K.Logic;

namespace RuneClash.Battle;

/// <summary>One player's hand on the screen. The battle decides what is in it; touches become commands here.</summary>
public sealed partial class GameCardManager : Component
{
    public GameHeraldCard? heraldCardUI;
    public GameHeraldCard? heraldSkillCardUI;
    public InGameDelayUIGroup? replayBtnGroup;

    private GameCardDataManager? cardDataManger;

    public enumCardColor HrColor { get; private set; }

    public enumTeam TEAM => cardDataManger?.TEAM ?? enumTeam.Unknown;

    public GameUser? user => cardDataManger?.user;

    public GameUser? otherUser => cardDataManger?.otherUser;

    public GameCard? SelectGameCard { get; private set; }

    public GameCard? ReserveGameCard { get; private set; }

    public int selectedCardPreviewCost => SelectGameCard?.inGameCardData?.DisplayCost ?? 0;

    public bool IsCanUseHrCard => user is { Royalty: > 0 };

    public void Init(GameCardDataManager cards, int heroCardId, int heroSkinId, int heroLevel, int otherHeroCardId, int otherHeroLevel) => cardDataManger = cards;

    public void PlayGame() { }

    public void Update_SceneGame(float seconds) { }

    public void Clear() { }

    public void ActiveHrCard(bool isTimeEvent) { }

    public void RuneclashTimeEvent() { }

    public void ExtraTimeEvent() { }

    /// <summary>Lets go of every card: what was dragged or reserved goes home.</summary>
    public void onEvent_AllCardDragUnSelect() { }

    /// <summary>Tests the card under the finger anew.</summary>
    public void CheckCardDrop(bool checkHandZone, bool ignoreLastNode) { }

    public void OnRefreshSpawnArea() { }

    public void OnAfter_ConsumeSkillPoint(SkillProperty? skill) { }

    public void OnCostGainEffect() { }

    public void OnHRCardGainEffect(float delay) { }

    public Transform? GetFirstHandDeckTransform() => null;

    public Transform? GetHrCardTransform() => heraldCardUI?.Transform;
}
