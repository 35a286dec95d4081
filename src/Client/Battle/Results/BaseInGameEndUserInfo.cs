/*
 * Fills one player's panel on a result screen and counts his rank points up or down. SetUserInfo
 * comes first: it shows the player's state and leaves the counter idle, and SetResult then turns
 * on one of the three outcome objects. To animate the points, SetRankPoint stores both ends and
 * PlayRankPoint starts the count, which HookFrame advances frame by frame. HookFrame also repeats
 * the table layout while a living table is inactive. Pictures go through Draw, so a missing rank,
 * title, icon or portrait hides its sprite instead of leaving an old one.
 */
using K.NetworkPackets;
using K.Utils;
using RuneClash.Lobby;
using RuneClash.Ui;

namespace RuneClash.Battle;

/// <summary>One player on a result screen: his name, his rank, and the outcome for him.</summary>
public abstract class BaseInGameEndUserInfo : Component
{
    private const string NoName = "EMPTY_PLAYER_NAME";

    // No layout has these tables now.
    public Table? InfoTable;
    public Table? userInfoTable;
    public Table? playerRootTable;

    public SceneObject? winObj;
    public SceneObject? loseObj;
    public SceneObject? drawObj;
    public UILabel? nameLabel;
    public UILabel? teamNameLabel;

    /// <summary>Distance by which <see cref="nameLabel"/> is moved up when a second line is shown below it.</summary>
    public float nameShift;

    public SceneObject? rankPointObj;
    public UILabel? rankPointLabel;
    public UISprite? spr_rankIcon;
    public UISprite? spr_rankTitle;
    public UIFxComponent? Fx_Front;
    public UIFxComponent? Fx_Back;
    public UISprite? spr_playerIcon;

    /// <summary>Shown instead of the rank in arena modes. No layout has it now.</summary>
    public SceneObject? obj_HrIcon;

    public UISprite? Spr_HrIcon;
    public UISprite? Spr_MasteryIcon;
    public SceneObject? obj_rankNameBg;
    public UILabel? label_rankName;

    /// <summary>Shown when a new season has begun.</summary>
    public SceneObject? seasonChangeObj;

    public ClipPlayer? uiAnimation;
    public string InGameResultWinAnimation = "IngameResult_Win";
    public string InGameResultDrawAnimation = "IngameResult_Draw";
    public string InGameResultLoseAnimation = "IngameResult_Lose";

    /// <summary>Seconds in which the points count up or down.</summary>
    public float timeRankPoint = 1;

    private float prevRankPoint;
    private float nextRankPoint;
    /// <summary>
    /// Seconds counted so far. The count is idle once this has reached timeRankPoint, so setting it
    /// to that value stops the count and setting it to 0 starts it.
    /// </summary>
    private float tickRankPoint;
    /// <summary>
    /// Set when a living table was inactive during the last layout, so that HookFrame tries again.
    /// </summary>
    private bool call_repositionWhenEnable;
    /// <summary>
    /// The shift that is already part of the name's position. PlaceName needs it to move the label
    /// by the difference only.
    /// </summary>
    private float shifted;

    protected enumTeam team { get; private set; }

    private static GameMain Match => MainSystem.GameMain;

    /// <summary>Whether this is a friendly match, or the replay of one.</summary>
    protected static bool IsFriendlyMatch =>
        Match.IsReplay && MainSystem.userData.LastReplay is { } replay
            ? replay.friendly == 1
            : MainSystem.userData.GetRoom(Match.IsObserve).isFriendlyMatch;

    /// <summary>Shows the player as he was at the beginning of the battle.</summary>
    public virtual void SetUserInfo(GameUser user, GAME_TYPE gameType)
    {
        PlayerList.Player player = user.Player_;
        // The empty name is tested first, so it is never looked up as a text key. In the tutorial
        // the nickname itself is such a key.
        nameLabel.Write(
            user.NickName == "" ? NoName
            : Match.IsTutorial ? StringTable.Get(user.NickName)
            : user.NickName
        );
        teamNameLabel.WriteOrHide(player.teamName);
        PlaceName(player.teamName != "");
        PlayerIconProperty? icon = DB_OutGame.Instance.FindPlayerIconProperty(player.iconId);
        Draw(spr_playerIcon, icon?.ATLAS, icon?.IMAGE);

        prevRankPoint = player.point;
        nextRankPoint = player.point;
        // Marks the count as finished, so HookFrame does not overwrite the label written below.
        tickRankPoint = timeRankPoint;
        bool isRanked = Match.IsMulti && gameType == GAME_TYPE.pvp && !IsFriendlyMatch;
        bool isArena = UserData.IsArena(gameType);
        rankPointObj.Show(isRanked);
        obj_rankNameBg.Show(isRanked);
        rankPointLabel.Write(player.point.ToCommaString());
        label_rankName.Say("TXT_RANK_NAME", player.rankReal);
        PlayerIconUtil.SetLabelColor(label_rankName, player.rankReal);
        // Without a rank, ShowRank hides the icon and passes 0 to the effects. That is the case in
        // arena modes, in training, and when no rank is found.
        ShowRank(isArena || Match.IsTraining ? null : DB.Instance.FindTierRankProperty(player.rankReal));
        obj_HrIcon.Show(isArena);
        if (isArena)
            DrawHerald(user);
        seasonChangeObj.Show(false);
        team = user.Team;
        // The title is looked up with the lower of the two values: a topPoint of 1200 and a point
        // of 1350 give 1200.
        SetRankTitle(System.Math.Min(player.topPoint, player.point), player.rankReal, player.ranking);
    }

    public virtual void SetResult(BaseInGameEndUI.enumWinType outcome)
    {
        winObj.Show(outcome == BaseInGameEndUI.enumWinType.Win);
        drawObj.Show(outcome == BaseInGameEndUI.enumWinType.Draw);
        loseObj.Show(outcome == BaseInGameEndUI.enumWinType.Lose);
    }

    public void ShowRank(TierRankProperty? rank)
    {
        Draw(spr_rankIcon, rank?.ATLAS, rank?.IMAGE);
        RankEffectManager.Show(Fx_Front, Fx_Back, rank?.ID ?? 0);
    }

    /// <summary>
    /// Shows the title of the player's rank. The best players, whose places in the ranking bring a season reward, are shown without a
    /// title.
    /// </summary>
    public void SetRankTitle(int rankPoint, int rankId, int ranking)
    {
        // A ranking of 0 or less does not count as a place. If the last rewarded place were 100,
        // places 1 to 100 would have no title, while 0 and 101 would go on to the title lookup.
        bool isAmongBest = ranking > 0 && ranking <= DB.Instance.FindRankRewardPropertyLastGrade();
        TierTitleProperty? title = isAmongBest ? null : DB.Instance.FindTierTitleDataForDeco(rankPoint, rankId);
        Draw(spr_rankTitle, title?.ATLAS, title?.TITLE_FRAME);
    }

    /// <summary>
    /// Only prepares the count: the label stays at the old value until PlayRankPoint is called.
    /// SetUserInfo overwrites both ends, so call this after it.
    /// </summary>
    public void SetRankPoint(int before, int now)
    {
        prevRankPoint = before;
        nextRankPoint = now;
        tickRankPoint = timeRankPoint;
        rankPointLabel.Write(before.ToCommaString());
        RePositionResultTable();
    }

    public void PlayRankPoint() => tickRankPoint = 0;

    public void SetActiveSeasonChange(bool isShown) => seasonChangeObj.Show(isShown);

    /// <summary>
    /// Lays out the tables that are active. One inactive table is enough to set the flag again, and
    /// HookFrame then repeats the whole pass in later frames until no living table is inactive.
    /// </summary>
    public void RePositionResultTable()
    {
        // Cleared before the loop, because the loop may set it again.
        call_repositionWhenEnable = false;
        foreach (Table? table in (ReadOnlySpan<Table?>)[InfoTable, userInfoTable, playerRootTable])
        {
            if (!table.IsAlive())
                continue;
            if (table.Obj.Active)
                table.Reposition();
            else
                call_repositionWhenEnable = true;
        }
    }

    /// <returns>Length of the animation in seconds; 0 when there is none.</returns>
    public float PlayUIAni(BaseInGameEndUI.enumWinType outcome)
    {
        string clip = outcome switch
        {
            BaseInGameEndUI.enumWinType.Lose => InGameResultLoseAnimation,
            BaseInGameEndUI.enumWinType.Draw => InGameResultDrawAnimation,
            _ => InGameResultWinAnimation,
        };
        // The length is asked for only if the clip could be started. The result screen passes this
        // value to HoldFor, which replaces 0 by its own shortest time.
        return uiAnimation.IsAlive() && uiAnimation.Play(clip) ? uiAnimation.Length(clip) : 0;
    }

    public void StopUIAni()
    {
        if (!uiAnimation.IsAlive())
            return;
        // The clip is rewound before it is sampled, so that its start is what gets sampled, and
        // stopped last.
        uiAnimation.Rewind();
        uiAnimation.Sample();
        uiAnimation.Stop();
    }

    protected override void HookFrame()
    {
        if (call_repositionWhenEnable)
            RePositionResultTable();
        if (tickRankPoint >= timeRankPoint)
            return;
        // Limited to the full time, so the last step gives a share of exactly 1 and the label ends
        // on the final value.
        tickRankPoint = MathF.Min(tickRankPoint + Clock.Delta, timeRankPoint);
        float share = timeRankPoint > 0 ? tickRankPoint / timeRankPoint : 1;
        // The cast drops the fraction. From 1000 to 1030 with a share of 0.25, the value is 1007.5
        // and the label shows 1007.
        int shownPoints = (int)float.Lerp(prevRankPoint, nextRankPoint, share);
        rankPointLabel.Write(shownPoints.ToCommaString());
        // The text may have changed its width, so the tables are laid out again after each step.
        RePositionResultTable();
    }

    protected void PlaceName(bool hasSecondLine)
    {
        if (!nameLabel.IsAlive())
            return;
        float shift = hasSecondLine ? nameShift : 0;
        // Moves by the difference from the shift already applied, so repeated calls do not add up.
        // With a nameShift of 12, a first call with true moves the label by 12, a second by 0, and
        // a call with false by -12.
        nameLabel.Transform.LocalPosition += new Vec3(0, shift - shifted, 0);
        shifted = shift;
    }

    /// <summary>Hides the sprite when there is no picture for it.</summary>
    protected static void Draw(UISprite? sprite, string? atlas, string? image)
    {
        if (!sprite.IsAlive())
            return;
        // Both names are needed; if either is null or empty, the object is switched off and the
        // sprite keeps its former atlas and name.
        bool isThere = !string.IsNullOrEmpty(atlas) && !string.IsNullOrEmpty(image);
        sprite.Obj.SetActive(isThere);
        if (!isThere)
            return;
        sprite.atlas = MainSystem.AtlasManager.GetAtlas(atlas!);
        sprite.spriteName = image!;
    }

    private void DrawHerald(GameUser user)
    {
        // Without a Herald in the deck the portrait is null, and Draw hides its sprite. The
        // mastery icon is looked up separately.
        CardPortraitProperty? portrait = user.Deck.HeraldCard is { } herald
            ? DB_OutGame.Instance.FindCardPortrait(herald.CardBaseId, user.Deck.HeraldSkilnID)
            : null;
        Draw(Spr_HrIcon, portrait?.REPLAY_ATLAS, portrait?.REPLAY_PREFAB);
        HRMasteryProperty? grade = HrMasteryManager.GetCurGradeData(user.Deck.HeraldMasteryPoint);
        Draw(Spr_MasteryIcon, grade?.ATLAS, grade?.FRAME);
    }
}
