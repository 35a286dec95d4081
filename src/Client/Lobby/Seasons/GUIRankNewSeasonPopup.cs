using K.HTTP;
using RuneClash.Ui;

namespace RuneClash.Lobby;

public sealed class GUIWindow_RankNewSeasonPopup() : PopupShell("ui/popup/PopupNewSeasonOpen");

/// <summary>Announces a new ranked season, and tells a player who loses points how many he keeps. Any click closes it.</summary>
public sealed class GUIRankNewSeasonPopup : GUIWindowBase
{
    public ClipPlayer? Ani_Bg;
    public string Ani_BG_StartName = "start";
    public string Ani_BG_EndName = "end";

    /// <summary>The rank with which the player begins the season.</summary>
    public UISprite? Spr_RankIcon;

    public SceneObject? Obj_ResetSeasonPoint;
    public UILabel? Label_ResetSeasonPoint;

    private readonly KTimer timer = new();

    /// <summary>Whether the opening or closing animation is running. Clicks are ignored then.</summary>
    private bool isMoving;

    /// <param name="closeAct">Runs once, when the popup closes.</param>
    public static void Open(PvpInfo? pvpInfo, Action? closeAct) =>
        MainSystem.GUIMgr.ShowUI<GUIWindow_RankNewSeasonPopup>(window =>
        {
            if (window.GetUI<GUIRankNewSeasonPopup>() is { } view)
                view.Begin(pvpInfo, closeAct);
            else
                closeAct?.Invoke();
        });

    public void Begin(PvpInfo? pvpInfo, Action? closeAct)
    {
        _closeFunc = closeAct;
        Pictures.ShowRank(Spr_RankIcon, MainSystem.userData.rankID);
        int before = pvpInfo?.prevSeasonPoint ?? 0;
        int after = DB.Instance.FindTierRankProperty(pvpInfo?.prevSeasonRank ?? 0)?.SEASON_RESET_POINT ?? 0;
        // only shown to players who lose points
        Obj_ResetSeasonPoint.Show(after != 0 && before > after);
        Label_ResetSeasonPoint.Say(
            "SEASON_FINAL_REWARD_POPUP_RESET_NOTICE",
            StringTable.GetNumber("N0", before),
            StringTable.GetNumber("N0", after)
        );
    }

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        (MainSystem.userData.NewSeason, MainSystem.userData.IsSeasonUntold) = (false, false);
        Play(Ani_BG_StartName, () => isMoving = false);
    }

    public override bool onBack()
    {
        if (isMoving)
            return false;
        AudioManager.PlaySFXEtc(EnumSoundData.touch_back);
        Play(Ani_BG_EndName, () => CloseWindow(false));
        return false;
    }

    public override void onClose()
    {
        timer.Stop();
        base.onClose();
    }

    protected override void HookFrame() => timer.Update();

    private void Play(string clip, Action then)
    {
        isMoving = true;
        Ani_Bg.OrNone()?.Rewind(clip);
        timer.Start(Ani_Bg.IsAlive() && Ani_Bg.Play(clip) ? Ani_Bg.Length(clip) : 0, then);
    }
}
