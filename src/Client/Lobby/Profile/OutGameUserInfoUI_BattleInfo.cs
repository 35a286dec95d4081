/*
 * Fills the battle page from the profile that the popup currently shows. Begin reads that profile
 * once and uses it twice: GetFavoriteHrList filters and sorts its cards, of which the first three
 * go to the slots, and SetBattleInfo writes the totals and records. The page keeps no copy of the
 * profile, so Begin has to run again when the data changes or another profile comes up.
 */
using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>Page of a profile with the player's victories and his favourite cards.</summary>
public sealed class OutGameUserInfoUI_BattleInfo : GUIWindowBase
{
    // the three favourite Heralds
    public UISprite? Spr_HRIcon1;
    public UISprite? Spr_HRIcon2;
    public UISprite? Spr_HRIcon3;
    public UISprite? Spr_MasteryIcon1;
    public UISprite? Spr_MasteryIcon2;
    public UISprite? Spr_MasteryIcon3;
    public UILabel? Label_Level1;
    public UILabel? Label_Level2;
    public UILabel? Label_Level3;
    public UILabel? Label_Win1;
    public UILabel? Label_Win2;
    public UILabel? Label_Win3;
    public UILabel? Label_Mastery1;
    public UILabel? Label_Mastery2;
    public UILabel? Label_Mastery3;
    public Grid? Table_Favorite;

    public UILabel? Label_TotalWin;
    public UILabel? Label_TopSeason;
    public UILabel? Label_FindCards;
    public UILabel? Label_GuardianDestroy;
    public UILabel? Label_TopArenaWins;
    public UILabel? Label_FavoriteCard;

    public void Begin(OutGameUserInfoUI_Popup parent)
    {
        // Without a profile, an empty response goes through the same steps, so the labels are
        // rewritten and keep no text of an earlier profile.
        UserInfoResponse shown = parent.CurrentData?.Data ?? new();
        SetFavoriteHrs(GetFavoriteHrList(shown.fcards));
        SetBattleInfo(shown);
    }

    /// <summary>Returns the Heralds with whom the player has won. Those with the highest mastery come first.</summary>
    public static List<Card> GetFavoriteHrList(Card[]? cards) =>
        [
            .. (cards ?? [])
                .Where(static card => card is { winCount: not 0 } && UserData.IsHRCard(card.cardBaseId))
                .OrderByDescending(static card => HrMasteryManager.GetCurrentGrade(card.masteryPoint))
                .ThenByDescending(static card => card.winCount)
                .ThenBy(static card => card.cardBaseId),
        ];

    private void SetFavoriteHrs(List<Card> favorites)
    {
        // ElementAtOrDefault gives null past the end of the list. A player with only two such
        // Heralds therefore gets an empty third slot instead of an exception.
        SetFavoriteHrSlot(favorites.ElementAtOrDefault(0), Spr_HRIcon1, Spr_MasteryIcon1, Label_Level1, Label_Win1, Label_Mastery1);
        SetFavoriteHrSlot(favorites.ElementAtOrDefault(1), Spr_HRIcon2, Spr_MasteryIcon2, Label_Level2, Label_Win2, Label_Mastery2);
        SetFavoriteHrSlot(favorites.ElementAtOrDefault(2), Spr_HRIcon3, Spr_MasteryIcon3, Label_Level3, Label_Win3, Label_Mastery3);
        Table_Favorite.OrNone()?.Reposition();
    }

    /// <summary>
    /// Writes all views of the slot even if the card is null, because they may still show a Herald
    /// of the profile before.
    /// </summary>
    private static void SetFavoriteHrSlot(
        Card? card,
        UISprite? hrIcon,
        UISprite? masteryIcon,
        UILabel? levelLabel,
        UILabel? winsLabel,
        UILabel? masteryLabel
    )
    {
        // The grade is checked apart from the card. If a card has no grade data, only the mastery
        // becomes a dash, while level and wins are still written.
        HRMasteryProperty? grade = card == null ? null : HrMasteryManager.GetCurGradeData(card.masteryPoint);
        Pictures.ShowHerald(hrIcon, card?.cardBaseId ?? 0, card?.skinId ?? 0);
        Pictures.Show(masteryIcon, grade?.ATLAS, grade?.FRAME);
        masteryLabel.Write(grade == null ? "-" : StringTable.Get(grade.NAME));
        levelLabel.Write(card == null ? "-" : CardInfo.GetCardLevelText(card.level, false));
        winsLabel.Write(card == null ? "-" : Wins(card.winCount));
    }

    private void SetBattleInfo(UserInfoResponse shown)
    {
        PvpInfo standing = shown.fpvp ?? new();
        User player = shown.fuser ?? new();
        string points = StringTable.GetNumber("N0", standing.topPoint);
        Label_TotalWin.Write(Wins(standing.totalWinCount));
        // The best place follows the points only if IsPlaced accepts the standing. Otherwise the
        // points stand alone, without the slash.
        Label_TopSeason.Write(
            OutGameUserInfoUI_BasicInfo.IsPlaced(standing)
                ? $"{points} / {StringTable.GetFormat("TXT_TOP_RANKED", standing.topRanking)}"
                : points
        );
        // Heralds and cards are counted together. Heralds that cannot be had yet are taken off the
        // total: 40 Heralds and 100 cards with 3 Heralds to come give 137.
        Label_FindCards.Write($"{player.hrCount + player.cardCount} / {shown.totalHrCount + shown.totalCardCount - CountHeraldsToCome()}");
        Label_GuardianDestroy.Write(StringTable.GetNumber("N0", player.winByDesTower));
        Label_TopArenaWins.Write(StringTable.GetNumber("N0", player.winFromArena));
        Label_FavoriteCard.Write(DB.Instance.FindCardProperty(shown.fbestCardId)?.GetCARD_NAME() ?? "-");
    }

    /// <summary>
    /// A row that is both unusable and still to start counts once. The result depends on the time
    /// of the call, so it can fall when a start date passes.
    /// </summary>
    private static int CountHeraldsToCome() =>
        DB_OutGame.Instance.HrSchedulerTable.Values.Count(static row =>
            row.USEABLE != 1 || KServerTime.GetLeftTimeSec(row.GetStartDate()) > 0
        );

    private static string Wins(int count) => StringTable.GetFormat("TXT_PROFILE_HR_WIN_COUNT", count.ToCommaString());
}
