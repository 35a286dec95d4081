/*
 * Fills the main page of a profile from the reply that the parent window holds. Begin stores the
 * parent and has to run first, since Shown and IsOwn read through it; then SetUserInfo draws face,
 * ranks, title and team, and SetDecks draws the deck. A missing standing is replaced by an empty
 * PvpInfo, so the drawing methods work with default values instead of null. Whether the profile is
 * the viewer's own decides about the icon button and what the team area offers.
 */
using K.HTTP;
using K.Utils;
using RuneClash.Ui;

namespace RuneClash.Lobby;

/// <summary>Page of a profile with the player's rank, title, team and deck.</summary>
public sealed partial class OutGameUserInfoUI_BasicInfo : GUIWindowBase
{
    // this season
    public UISprite? Spr_CurSeasonPlayerIcon;
    public UISprite? Spr_CurSeasonRankBG;
    public UIFxComponent? FxComp_CurRankFront;
    public UILabel? Label_CurRankName;
    public UILabel? Label_CurPoint;

    /// <summary>Only shown in the player's own profile.</summary>
    public SceneObject? Obj_ChangeIcon;

    // the player's best place in the ranking, or else his best rank
    public UISprite? Spr_TopSeasonRankBG;
    public UIFxComponent? FxComp_TopRankFront;
    public UIFxComponent? FxComp_TopRankBack;
    public UILabel? Label_TopRankName;
    public UILabel? Label_TopPoint;
    public UILabel? Label_TopText;
    public UILabel? Label_Rank;
    public UILabel? Label_TopGrade;
    public Table? Table_Rank;

    public SceneObject? Obj_TopTitle;
    public SceneObject? Obj_NoTitle;
    public UILabel? Label_TopTitle;
    public UISprite?[] Spr_TopTitle = [];

    public SceneObject? Obj_TeamOn;
    public SceneObject? Obj_TeamOff;
    public SceneObject? Obj_TeamOff_RankUnder_Image;
    public SceneObject? Obj_TeamOff_RankUp_Image;
    public SceneObject? Btn_TeamOff_BtnOff;
    public SceneObject? Btn_TeamOff_BtnOn;
    public UILabel? Label_TeamOff_Name;
    public UILabel? Label_TeamOff_BtnOff;
    public UILabel? Label_TeamOff_BtnOn;
    public UILabel? Label_TeamName;
    public UISprite? Spr_TeamSticker;

    /// <summary>
    /// Set by Begin. Until then Shown is null and IsOwn is false.
    /// </summary>
    private OutGameUserInfoUI_Popup? parent;

    private UserInfoResponse? Shown => parent?.CurrentData?.Data;

    private bool IsOwn => parent is { IsOwn: true };

    private static ContentLockProperty? TeamLock => DB_OutGame.Instance.FindContentLockPropertyByType(eContentLockType.Team);

    public void Begin(OutGameUserInfoUI_Popup parent)
    {
        this.parent = parent;
        SetUserInfo();
        SetDecks();
        Obj_ChangeIcon.Show(IsOwn);
    }

    public void SetUserInfo()
    {
        PvpInfo standing = Shown?.fpvp ?? new();
        ShowFace(Shown?.fuser?.iconId ?? 0, standing.seasonRank);
        ShowCurrentRank(standing);
        ShowTopRank(standing);
        ShowTitle(standing.topPoint);
        ShowTeam(standing);
    }

    /// <summary>Opens the team. Its window leads back to this profile.</summary>
    [TrellisEventHandler]
    public void OnClick_TeamInfo()
    {
        if (parent?.Team is { } team)
            SceneLobby.ShowTeamInfo(team.tag, OutGameUserInfoUI_Popup.CheckReshowDelegate, OutGameUserInfoUI_Popup.GetStackDataCount);
    }

    [TrellisEventHandler]
    public void OnClick_TeamOff()
    {
        // Without a lock row for teams, a click does nothing.
        if (TeamLock == null)
            return;
        // Judged by the standing of the player shown, not of the viewer. Only an own profile with
        // teams unlocked leads to the team window. In another player's profile with teams
        // unlocked, the click shows TXT_TEAM_JOIN_MESSAGE; if they are locked,
        // TXT_TEAM_UNLOCK_MESSAGE appears in either kind of profile.
        bool isOpen = IsTeamOpen(Shown?.fpvp ?? new());
        if (IsOwn && isOpen)
        {
            // IsOwn is true only if there is a parent, so parent is not null here.
            parent!.OnClick_ForceExit();
            GUITeam.Open();
        }
        else
            MainSystem.ShowCenterToast(StringTable.Get(isOpen ? "TXT_TEAM_JOIN_MESSAGE" : "TXT_TEAM_UNLOCK_MESSAGE"));
    }

    public override void onClose()
    {
        base.onClose();
        // Passes null as rank and reward for the same effect components that ShowCurrentRank and
        // ShowTopRank have set up.
        RankEffectManager.Show(FxComp_CurRankFront, null, null);
        RankEffectManager.Show(FxComp_TopRankFront, FxComp_TopRankBack, null);
    }

    private static bool IsTeamOpen(PvpInfo standing) =>
        K.Utils.ContentLock.IsOpen(TeamLock, standing.totalWinCount, standing.topRank, standing.topPoint);

    private void ShowFace(int iconId, int rank)
    {
        // An icon id without a table row hides the sprite. A reply without a user gives the id 0.
        Spr_CurSeasonPlayerIcon.Show(DB_OutGame.Instance.FindPlayerIconProperty(iconId) != null);
        Pictures.ShowFace(Spr_CurSeasonPlayerIcon, iconId);
        PlayerIconUtil.SetSpriteColor(Spr_CurSeasonPlayerIcon, rank);
    }

    private void ShowCurrentRank(PvpInfo standing)
    {
        ShowRank(Spr_CurSeasonRankBG, Label_CurRankName, standing.seasonRank);
        Label_CurPoint.Write(StringTable.GetNumber("N0", standing.seasonPoint));
        RankEffectManager.Show(FxComp_CurRankFront, null, standing.seasonRank);
    }

    /// <summary>
    /// Shows either a place in the ranking or a rank. If DISPLAY_RANKING_NUMBER were 100, a
    /// topRanking of 5 would be written as the grade beside Label_TopText, while 0 or 101 would
    /// give topRank beside Label_Rank.
    /// </summary>
    private void ShowTopRank(PvpInfo standing)
    {
        // This row serves twice: it selects the effect, and its RANK_TYPE helps to decide whether
        // the ranking icon and colours are used.
        RankRewardProperty? reward = DB.Instance.GetCurrentRankRewardTable(standing.topRanking, standing.topRank);
        RankEffectManager.Show(FxComp_TopRankFront, FxComp_TopRankBack, reward);
        ShowRank(Spr_TopSeasonRankBG, Label_TopRankName, standing.topRank);
        bool isPlaced = IsPlaced(standing);
        bool isAmongBest = isPlaced && reward is { RANK_TYPE: enumRANK_REWARD_TYPE.Rank };
        OutGameConfig config = OutGameConfigration.configData;
        // Has to come after ShowRank, which has just put the picture of the rank on the same
        // sprite. The rank's name stays.
        if (isAmongBest)
            Pictures.Show(Spr_TopSeasonRankBG, config.RANKING_ATLAS, config.RANKING_ICON);
        Label_TopText.Show(isPlaced);
        Label_Rank.Show(!isPlaced);
        Label_TopGrade.Write(Numerals.Of(isPlaced ? standing.topRanking : standing.topRank));
        // Of the two captions, only the visible one is coloured, together with the grade.
        foreach (UILabel? label in (UILabel?[])[Label_TopGrade, isPlaced ? Label_TopText : Label_Rank])
        {
            if (isAmongBest)
                PlayerIconUtil.SetLabelColorByPreset(label, config.RANKING_PRESET);
            else
                PlayerIconUtil.SetLabelColor(label, standing.topRank);
        }
        Label_TopPoint.Write(StringTable.GetNumber("N0", standing.topPoint));
        // Last, because the captions shown and the length of their texts affect the layout.
        Table_Rank.OrNone()?.Reposition();
    }

    /// <summary>Whether the player's best place in the ranking is high enough to be shown.</summary>
    internal static bool IsPlaced(PvpInfo standing) =>
        standing.topRanking != 0 && standing.topRanking <= DB.Instance.ConfigData.DISPLAY_RANKING_NUMBER;

    /// <summary>
    /// A rank without a table row clears both the picture and the name, so nothing remains of a
    /// profile shown before.
    /// </summary>
    private static void ShowRank(UISprite? sprite, UILabel? label, int rank)
    {
        Pictures.ShowRank(sprite, rank);
        label.Write(DB.Instance.FindTierRankProperty(rank) is { } row ? StringTable.Get(row.RANK_NAME) : "");
    }

    /// <summary>
    /// The title follows from the best points, not from those of this season.
    /// </summary>
    private void ShowTitle(int topPoint)
    {
        TierTitleProperty? title = DB.Instance.FindTierTitleDataForDeco(topPoint, 0);
        Obj_TopTitle.Show(title != null);
        Obj_NoTitle.Show(title == null);
        if (title != null)
            Pictures.ShowTitle(Label_TopTitle, Spr_TopTitle, title);
    }

    private void ShowTeam(PvpInfo standing)
    {
        Team? team = parent?.Team;
        Obj_TeamOn.Show(team != null);
        Obj_TeamOff.Show(team == null);
        if (team == null)
        {
            ShowNoTeam(IsTeamOpen(standing));
            return;
        }
        if (DB_OutGame.Instance.FindStickerProperty(team.sticker) is { } sticker)
            Pictures.Show(Spr_TeamSticker, sticker.ATLAS, sticker.STICKER);
        Label_TeamName.Write(team.name);
    }

    /// <summary>
    /// The image depends on isOpen alone, but the active button also needs the viewer's own
    /// profile. In another player's profile the inactive button is therefore shown even if teams
    /// are unlocked, with the text TXT_TEAM_VIEW.
    /// </summary>
    private void ShowNoTeam(bool isOpen)
    {
        bool canJoin = IsOwn && isOpen;
        Obj_TeamOff_RankUp_Image.Show(isOpen);
        Obj_TeamOff_RankUnder_Image.Show(!isOpen);
        Btn_TeamOff_BtnOn.Show(canJoin);
        Btn_TeamOff_BtnOff.Show(!canJoin);
        Label_TeamOff_BtnOn.Say("TEAM_POPUP_JOIN_TITLE");
        Label_TeamOff_BtnOff.Say(IsOwn ? "TEAM_POPUP_JOIN_TITLE" : "TXT_TEAM_VIEW");
        // The points needed are named only in the viewer's own profile while teams are locked;
        // otherwise a dash takes the place of the team's name.
        Label_TeamOff_Name.Write(IsOwn && !isOpen && TeamLock is { } row ? StringTable.GetFormat("TXT_TEAM_UNLOCK", row.RANK_POINT) : "-");
    }
}
