/*
 * Fills a player's panel and counts his gains up frame by frame. SetUserInfo chooses the blocks
 * that suit the kind of battle and sets counted to updateTime, so that nothing is counted yet.
 * SetGains stores the targets and sets counted back to 0, after which HookFrame advances it and
 * rewrites the labels until updateTime is reached. SetWinPointLabel, SetArenaRewardInfo and
 * SetRankingChange fill their blocks at once. They have to come after SetUserInfo, which resets
 * the visibility of these blocks.
 */
using K.NetworkPackets;

namespace RuneClash.Battle;

/// <summary>A player on the result screen <see cref="InGameEndUI"/>: his Herald, and what he has gained.</summary>
public sealed class InGameEndUserInfo : BaseInGameEndUserInfo
{
    public UISprite? hrTex;
    public Color HrTexNormalColor = Color.White;
    public Color HrTexLoseColor = new(0.5f, 0.5f, 0.5f, 1);

    // which of these are shown depends on the kind of battle
    public SceneObject? Obj_WinPoint;
    public SceneObject? Obj_RankPoint;
    public SceneObject? Obj_ArenaMode;
    public SceneObject? Obj_Training;
    public SceneObject? Obj_FriendlyMatch;

    public UILabel? Label_WinType;
    public UILabel? Label_ArenaPrevValue;
    public UILabel? Label_ArenaNewValue;
    public Table? itemGrid;
    public UISprite? winPointSprite;
    public UILabel? winPointLabel;
    public UILabel? rankItemCountLabel;
    public UILabel? lumenPassItemCountLabel;
    public UILabel? lumenPassDailyCountLabel;
    public SceneObject? lumenPassItemObj;

    public SceneObject? hrMasteryObj;
    public UILabel? hrMasteryLbl;

    // change of the player's place in the ranking
    public SceneObject? rankLabelObj;
    public SceneObject? rankUpSprite;
    public SceneObject? rankDownSprite;
    public UILabel? rankPrevLabel;
    public UILabel? rankNewLabel;

    /// <summary>Seconds in which the gains are counted from 0.</summary>
    public float updateTime = 3;

    /// <summary>
    /// Final values of the counting. The labels show a share of them that grows with counted.
    /// </summary>
    private int rankNext;
    private int lumenNext;
    /// <summary>
    /// Seconds counted so far. Counting runs only while this is below updateTime.
    /// </summary>
    private float counted;

    private static GameMain Match => MainSystem.GameMain;

    private static UserData Player => MainSystem.userData;

    public override void SetUserInfo(GameUser user, GAME_TYPE gameType)
    {
        base.SetUserInfo(user, gameType);
        CardPortraitProperty? portrait = user.Deck.HeraldCard is { } herald
            ? DB_OutGame.Instance.FindCardPortrait(herald.CardBaseId, user.Deck.HeraldSkilnID)
            : null;
        Draw(hrTex, portrait?.REPLAY_ATLAS, portrait?.REPLAY_PREFAB);
        rankLabelObj.Show(false);
        counted = updateTime;

        bool isSeen = Match.IsReplay || Match.IsObserve;
        bool isArena = Match.IsArena;
        bool isPractice = Match.IsTraining;
        bool isFriendly = IsFriendlyMatch;
        // Ranked is what remains when no other kind applies. Spectators and viewers of a replay
        // see none of the blocks for the kind of battle.
        bool isRanked = !isSeen && !isArena && !isPractice && !isFriendly;
        int mastery = MainSystem.HrMasteryManager_.GetHrGainMasteryPoint();
        Obj_RankPoint.Show(isRanked);
        // Win points and pass points stay hidden until SetWinPointLabel and SetGains decide about
        // them.
        Obj_WinPoint.Show(false);
        lumenPassItemObj.Show(false);
        Obj_ArenaMode.Show(!isSeen && isArena);
        Obj_Training.Show(!isSeen && isPractice);
        Obj_FriendlyMatch.Show(!isSeen && isFriendly);
        hrMasteryObj.Show(isRanked && mastery != 0);
        hrMasteryLbl.Write(Signed(mastery));
        // Repositioned after the blocks have been switched, since their visibility has changed.
        itemGrid.OrNone()?.Reposition();
        RePositionResultTable();
    }

    public override void SetResult(BaseInGameEndUI.enumWinType outcome)
    {
        base.SetResult(outcome);
        // Only a defeat darkens the picture. A draw keeps the normal colour.
        if (hrTex.IsAlive())
            hrTex.color = outcome == BaseInGameEndUI.enumWinType.Lose ? HrTexLoseColor : HrTexNormalColor;
    }

    /// <summary>Shows the gains, counted from 0. After a loss of rank points, <paramref name="rankPoints"/> is negative.</summary>
    /// <param name="sparks">Points of the season's pass.</param>
    public void SetGains(int rankPoints, int sparks)
    {
        rankNext = rankPoints;
        lumenNext = sparks;
        counted = 0;
        lumenPassItemObj.Show(Player.IsLumenPassWinCountReached());
        int limit = Player.CurrentLumenPass.GetDailyPointLimit(true);
        // Never shows less than 0 points left: with a limit of 100 and 120 points gained, it shows
        // 0 of 100.
        lumenPassDailyCountLabel.Say("TXT_LUMENPASS_POINT_COUNT", Math.Max(limit - Player.CurrentLumenPass.GetDailyPoint(true), 0), limit);
        // Writes the starting values at once instead of leaving the old text until the next frame.
        // If updateTime is 0 or less, this writes the final values, and HookFrame has nothing to
        // do.
        Count();
        itemGrid.OrNone()?.Reposition();
    }

    /// <summary>Shows the point that a win adds to the next reward box.</summary>
    public void SetWinPointLabel(BaseInGameEndUI.enumWinType outcome)
    {
        // A win counts only while the reward boxes are not at their maximum, and not in a friendly
        // match.
        bool isCounted = outcome == BaseInGameEndUI.enumWinType.Win && !Player.IsMatchRewardGetMax() && !IsFriendlyMatch;
        Obj_WinPoint.Show(isCounted);
        itemGrid.OrNone()?.Reposition();
        if (!isCounted)
            return;
        RandomBoxInfoProperty? box = DB_OutGame.Instance.FindRandomBoxInfoProperty(
            Player.GetMatchRewardData(Player.GetCurrentMatchRewardID())?.boxGroupId ?? 0
        );
        Draw(winPointSprite, box?.ATLAS, box?.IMAGE);
        winPointLabel.Write(Signed(1));
    }

    /// <summary>
    /// Shows the arena value before and after the match. A draw hides the block, so the text for a
    /// win written below is not visible then.
    /// </summary>
    public void SetArenaRewardInfo(BaseInGameEndUI.enumWinType outcome, int before, int now)
    {
        Obj_ArenaMode.Show(outcome != BaseInGameEndUI.enumWinType.Draw);
        Label_WinType.Say(outcome == BaseInGameEndUI.enumWinType.Lose ? "TXT_LOSE" : "TXT_WIN");
        Label_ArenaPrevValue.Write(Numerals.Of(before));
        Label_ArenaNewValue.Write(Numerals.Of(now));
        itemGrid.OrNone()?.Reposition();
    }

    /// <summary>Shows a change of the player's place in the ranking, unless both places are too low to be listed.</summary>
    public void SetRankingChange(int before, int now)
    {
        int last = DB.Instance.ConfigData.DISPLAY_RANKING_NUMBER;
        // With a limit of 1000, going from 1200 to 1100 shows nothing, while going from 1200 to
        // 900 shows "-" and 900 with the mark for a rise.
        if (before > last && now > last)
            return;
        rankLabelObj.Show(true);
        rankPrevLabel.Write(Place(before));
        rankNewLabel.Write(Place(now));
        // A smaller number is a better place. If both are equal, neither mark is shown.
        rankUpSprite.Show(now < before);
        rankDownSprite.Show(now > before);

        string Place(int ranking) => StringTable.GetFormat("TXT_LOADING_RANKING", ranking > last ? "-" : Numerals.Of(ranking));
    }

    protected override void HookFrame()
    {
        base.HookFrame();
        if (counted >= updateTime)
            return;
        // Capped so that the last step gives a share of exactly 1 and the labels end on the full
        // gains.
        counted = MathF.Min(counted + Clock.Delta, updateTime);
        Count();
    }

    /// <summary>
    /// The cast drops fractions towards 0. After 1 of 3 seconds, a gain of 25 shows +8 and a loss
    /// of 10 shows -3.
    /// </summary>
    private void Count()
    {
        float share = updateTime > 0 ? counted / updateTime : 1;
        rankItemCountLabel.Write(Signed((int)(rankNext * share)));
        lumenPassItemCountLabel.Write(Signed((int)(lumenNext * share)));
    }

    /// <summary>
    /// 0 gets a plus too, so the counting of a loss starts at "+0".
    /// </summary>
    private static string Signed(int gain) => gain < 0 ? Numerals.Of(gain) : "+" + Numerals.Of(gain);
}
