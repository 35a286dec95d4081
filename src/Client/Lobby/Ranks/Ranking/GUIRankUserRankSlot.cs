using K.HTTP;
using K.Utils;
using RuneClash.Ui;

namespace RuneClash.Lobby;

/// <summary>One player in a list of the best.</summary>
public sealed class GUIRankUserRankSlot : cUIScrollListBase
{
    private const int Medals = 3;

    public UILabel? Label_Rank, Label_Name, Label_TeamName, Label_Point;

    /// <summary>In place of the number for the first three.</summary>
    public UISprite? Spr_RankerFrame;

    public UISprite? Spr_HrIcon, Spr_MasteryIcon, Spr_RankIcon, Spr_PlayerIcon;
    public UIFxComponent? FxComp_Front;
    public Table? Table_Name;

    /// <summary>Marks the player himself.</summary>
    public SceneObject? Obj_MineBG;

    private RankInfo? shown;

    /// <param name="fxClipPanel">Cuts what shines round the rank.</param>
    public void SetInfo(RankInfo data, Panel? fxClipPanel)
    {
        shown = data;
        bool hasMedal = data.grade <= Medals;
        Spr_RankerFrame.OrNone()?.Obj.SetActive(hasMedal);
        Pictures.Show(Spr_RankerFrame, "Ui_Common", $"rank_{data.grade:00}");
        Pictures.Write(Label_Rank, hasMedal ? "" : StringTable.GetNumber("N0", data.grade));
        Pictures.Write(Label_Name, data.nick);
        PopupParts.WriteOrHide(Label_TeamName, data.teamName);
        Table_Name.OrNone()?.Reposition();
        Pictures.Write(Label_Point, StringTable.GetNumber("N0", data.point));
        Obj_MineBG.OrNone()?.SetActive(data.uid == MainSystem.userId);
        Pictures.ShowHerald(Spr_HrIcon, data.hrId, data.hrSkinId > 0 ? data.hrSkinId : K.Logic.DB.Instance.GetDefaultHrSkinId(data.hrId));
        Pictures.ShowMastery(Spr_MasteryIcon, data.hrMasteryPoint);
        Pictures.ShowFace(Spr_PlayerIcon, data.iconId);
        PlayerIconUtil.SetSpriteColor(Spr_PlayerIcon, data.rank);
        Pictures.ShowRank(Spr_RankIcon, data.rank);
        RankEffectManager.Show(FxComp_Front, null, data.rank, fxClipPanel);
    }

    /// <summary>Who that is.</summary>
    [TrellisEventHandler]
    public void OnClick()
    {
        if (shown is { uid: var uid })
            SceneLobby.ShowUserInfoUI(uid, OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo);
    }
}
