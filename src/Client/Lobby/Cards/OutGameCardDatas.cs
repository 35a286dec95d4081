namespace RuneClash.Lobby;

/// <summary>Creates the data that card widgets show.</summary>
internal static class OutGameCardDatas
{
    /// <summary>A card with its level and the player's number of copies. He doesn't need to own it.</summary>
    public static OutGameCardData Of(int card)
    {
        UserData player = MainSystem.userData;
        return Make(card, (CardDataState)player.GetCardState(card), player.GetCardCount(card), player.GetCardLevel(card));
    }

    /// <summary>A card that the player owns.</summary>
    public static OutGameCardData Own(int card) =>
        Make(card, CardDataState.Own, MainSystem.userData.GetCardCount(card), MainSystem.userData.GetCardLevel(card));

    /// <summary>A Herald whom the arena lends to the player. He wears the skin that the player has chosen for him.</summary>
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
