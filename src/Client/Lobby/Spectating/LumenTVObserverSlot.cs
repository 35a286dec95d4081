using K.NetworkPackets;
using K.Utils;
using RuneClash.Ui;

namespace RuneClash.Lobby;

/// <summary>A battle that can be watched: who plays, in which mode, and since when.</summary>
public class LumenTVObserverSlot : cUIScrollListBase
{
    public UISprite? Spr_HrIcon;
    public UISprite? Spr_MasteryIcon;
    public UISprite? Spr_Tier;
    public UISprite? Spr_PlayerIcon;
    public UIFxComponent? FxComp_Tier;
    public UILabel? Label_Name;
    public UILabel? Label_Progress;
    public UILabel? Label_Score;

    private LumenTVUserData? shown;
    private string modeName = "";
    private long shownSecond;

    /// <summary>Returns the key of the name that players see for a game mode. Empty for modes without such a name.</summary>
    public static string GetPlayModeString(GAME_TYPE type, bool isFriendly) =>
        isFriendly
            ? "TXT_GAME_MODE_FRIENDLY"
            : type switch
            {
                GAME_TYPE.pvp => "TXT_GAME_MODE_RANK",
                GAME_TYPE.Arena_draft => "TXT_GAME_MODE_DRAFT",
                GAME_TYPE.Arena_sealed or GAME_TYPE.Arena_sealed_trial => "TXT_GAME_MODE_SEALED",
                GAME_TYPE.Arena_standard => "TXT_GAME_MODE_STANDARD",
                _ => "",
            };

    public void SetInfo(LumenTVUserData? row)
    {
        shown = row;
        modeName = row?.tcpUserinfo.Ingame_ is { } battle ? GetPlayModeString((GAME_TYPE)battle.modeId, battle.friendly != 0) : "";
        RefreshUI();
    }

    public void RefreshUI()
    {
        Pictures.ShowHerald(Spr_HrIcon, shown?.hrId ?? 0, shown?.hrSkinId ?? 0);
        Pictures.ShowMastery(Spr_MasteryIcon, shown?.mastertyPoint ?? -1);
        Pictures.ShowRank(Spr_Tier, shown?.rankId ?? 0);
        RankEffectManager.Show(FxComp_Tier, null, shown?.rankId ?? 0, Obj.Above<Panel>());
        Pictures.ShowFace(Spr_PlayerIcon, shown?.playerIcon ?? 0);
        Label_Name.Write(shown?.nick ?? "");
        Label_Progress.Write("");
        shownSecond = -1;
        Label_Score.Write(shown == null ? "" : StringTable.GetNumber("N0", shown.point));
        ShowProgress();
    }

    /// <summary>Lets the player watch the battle, unless it has ended since the list was filled.</summary>
    [TrellisEventHandler]
    public void OnClick_Observer()
    {
        if (shown is { tcpUserinfo: var info } && info.IsCanObserverGameMode() && info.IsCanObserverEntrance())
        {
            SceneLobby.ConnectToGame_ByObserve(UserData.enumPrevUIType.lumenTV, info.Ingame_!, null);
            return;
        }
        MainSystem.ShowCenterToast(StringTable.Get("TXT_SPECTATE_NONE"));
        Obj.Above<LumenTV>()?.Begin();
    }

    [TrellisEventHandler]
    public void OnClick_UserInfo()
    {
        if (shown is { tcpUserinfo.uid: var uid })
            SceneLobby.ShowUserInfoUI(uid, OutGameUserInfoUI_Popup.UserInfoUIWindows.BasicInfo);
    }

    protected override void HookFrame()
    {
        base.HookFrame();
        ShowProgress();
    }

    /// <summary>Shows the mode of the battle, and the time since it began.</summary>
    private void ShowProgress()
    {
        if (shown is not { tcpUserinfo: { Ingame_: { } battle } info } || !info.IsOnline())
            return;
        // KServerTime may be slightly behind the server's clock, so the difference can be negative
        long passed = long.Max(0, KServerTime.GetTime() - battle.timestamp);
        if (passed == shownSecond)
            return;
        shownSecond = passed;
        Label_Progress.Say("TXT_SPECTATE_MODE_INFO", StringTable.Get(modeName), $"{passed / 60 % 60:00} : {passed % 60:00}");
    }
}
