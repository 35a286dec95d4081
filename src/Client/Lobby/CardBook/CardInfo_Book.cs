namespace RuneClash.Lobby;

public sealed class GUIWindow_CardInfo_Book() : PopupShell("ui/popup/PopupCardInfo_Book");

/// <summary>A card in the card book. The player can look at all its levels, and read how to get it.</summary>
public sealed class CardInfo_Book : Cardinfo_Base
{
    public SceneObject? acqPathRoot;
    public UILabel? acqTXTLabel;

    [TrellisEventHandler]
    public void LeftLevel() => Turn(-1);

    [TrellisEventHandler]
    public void RightLevel() => Turn(1);

    protected override void Refresh(bool isProduced)
    {
        if (cardProp is not { } row)
            return;
        page.OrNone()?.ShowLevel(row, curLevel, curLevel, curLevel, isProduced);
        page.OrNone()?.HideCopies();
        acqPathRoot.Show(card is not { state: CardDataState.Own });
        RankPointRewardProperty? roadReward = DB_OutGame
            .Instance.FindRankPointRewardPropListByRankType((int)REWARD_TYPE.CARD)
            ?.Find(reward => reward.REWARD_VALUE == row.CARD_ID && reward.RANK_POINT > 0);
        if (card!.State == CardDataState.Lock && row.UNLOCK_RANK > MainSystem.userData.TopRank)
            acqTXTLabel.Say("TXT_DISABLE_CARD_CRAFT_LOCK", row.UNLOCK_RANK);
        else if (roadReward != null)
            acqTXTLabel.Say("GAIN_ROAD", StringTable.GetNumber("N0", roadReward.RANK_POINT));
        else
            acqTXTLabel.Say(
                row.CARD_COLOR == enumCardColor.COLORLESS || MainSystem.userData.GetHasHeraldColor(row.CARD_COLOR)
                    ? "TXT_ACQUIRE_CARD"
                    : "TXT_ACQUIRE_CARD_LED"
            );
    }

    /// <summary>Shows the next or the previous level. The first level follows after the last one.</summary>
    private void Turn(int step)
    {
        int most = DB.Instance.GetMaxLevel(card!.CardId);
        curLevel = ((curLevel - 1 + step + most) % most) + 1;
        Refresh(true);
    }
}
