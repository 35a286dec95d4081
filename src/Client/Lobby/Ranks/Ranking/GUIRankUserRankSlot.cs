using K.HTTP;
using K.Utils;

namespace RuneClash.Lobby;

/// <summary>A player in the ranking.</summary>
public sealed class GUIRankUserRankSlot : cUIScrollListBase
{
    private const int Medals = 3;

    public UILabel? Label_Rank;
    public UILabel? Label_Name;
    public UILabel? Label_TeamName;
    public UILabel? Label_Point;

    /// <summary>Number of victories. Replaces the points if the list is about one Herald.</summary>
    public UILabel? Label_Win;

    /// <summary>Medal for the first three places, instead of the number.</summary>
    public UISprite? Spr_RankerFrame;

    public UISprite? Spr_HrIcon;
    public UISprite? Spr_MasteryIcon;
    public UISprite? Spr_RankIcon;
    public UISprite? Spr_PlayerIcon;
    public UIFxComponent? FxComp_Front;
    public Table? Table_Name;

    /// <summary>Marks the player himself.</summary>
    public SceneObject? Obj_MineBG;

    /// <summary>Marks AI players.</summary>
    public SceneObject? Obj_Carved;

    /// <summary>Everything about the rank. Hidden if the list is about one Herald.</summary>
    public SceneObject? Obj_RankIcon;

    private RankInfo? shown;

    /// <summary>Shows a medal for the first three places, and a number for the others.</summary>
    public static void ShowPlace(UILabel? number, UISprite? medal, int grade)
    {
        medal.Show(grade <= Medals);
        Pictures.Show(medal, "Ui_Common", $"rank_{grade:00}");
        number.Write(grade <= Medals ? "" : RankingExtension.GetRankString(grade));
    }

    /// <param name="fxClipPanel">Clips the effects around the rank.</param>
    public void SetInfo(RankInfo data, RankListType listType, Panel? fxClipPanel)
    {
        shown = data;
        bool isHerald = listType == RankListType.Herald;
        ShowPlace(Label_Rank, Spr_RankerFrame, data.grade);
        Label_Name.Write(data.nick);
        Label_TeamName.WriteOrHide(data.teamName);
        Table_Name.OrNone()?.Reposition();
        Label_Point.Write(isHerald ? "" : StringTable.GetNumber("N0", data.point));
        Label_Win.Write(isHerald ? StringTable.GetFormat("RANK_UI_WINS", StringTable.GetNumber("N0", data.win)) : "");
        Obj_MineBG.Show(data.uid == MainSystem.userId);
        Obj_Carved.Show(data.uid < RankInfo.FirstPerson && data.uid != MainSystem.userId);
        Pictures.ShowHerald(Spr_HrIcon, data.hrId, data.hrSkinId > 0 ? data.hrSkinId : DB.Instance.GetDefaultHrSkinId(data.hrId));
        Pictures.ShowMastery(Spr_MasteryIcon, data.hrMasteryPoint);
        Pictures.ShowFace(Spr_PlayerIcon, data.iconId);
        PlayerIconUtil.SetSpriteColor(Spr_PlayerIcon, data.rank);
        Obj_RankIcon.Show(!isHerald);
        Pictures.ShowRank(Spr_RankIcon, isHerald ? 0 : data.rank);
        RankEffectManager.Show(FxComp_Front, null, isHerald ? 0 : data.rank, fxClipPanel);
    }

    [TrellisEventHandler]
    public void OnClick()
    {
        if (shown is { uid: var uid })
            SceneLobby.ShowUserInfoUI(uid, OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo);
    }
}
