namespace RuneClash.Lobby;

/// <summary>Makes what a card view shows.</summary>
internal static class OutGameCardDatas
{
    /// <summary>A card as the player has it now, or lacks it.</summary>
    public static OutGameCardData Of(int card)
    {
        UserData player = MainSystem.userData;
        return Make(card, (CardDataState)player.GetCardState(card), player.GetCardCount(card), player.GetCardLevel(card));
    }

    /// <summary>One that he has.</summary>
    public static OutGameCardData Own(int card) =>
        Make(card, CardDataState.Own, MainSystem.userData.GetCardCount(card), MainSystem.userData.GetCardLevel(card));

    /// <summary>A Herald who fights for the player in one battle of the arena, dressed as at home.</summary>
    public static OutGameCardData Borrowed(int herald, int level)
    {
        OutGameCardData data = Make(herald, CardDataState.Own, 0, level);
        data.SetSkinId(MainSystem.userData.GetSkinId(herald));
        data.Init_SkinEffect();
        return data;
    }

    public static OutGameCardData Make(int card, CardDataState state, int count, int level)
    {
        OutGameCardData data = new();
        data.SetData(card, state, count, level);
        return data;
    }
}
