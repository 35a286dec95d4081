namespace RuneClash.Lobby;

/// <summary>
/// Tells the player in the lobby when friends or members of the team have begun a battle. Shows the messages one after the other. A click
/// opens the list of battles.
/// </summary>
public class LumenTVShortCut : Component
{
    /// <summary>Seconds that a message stays if others are waiting.</summary>
    public float M_DIFF_TOOLTIP_DURATION = 1;

    public SceneObject? Obj_Icon;
    public SceneObject? Ani_Tooltip;
    public UILabel? Label_Text;

    /// <summary>Additional seconds for the last message.</summary>
    public float tooltipLength = 3;

    private readonly List<LumenTVShortCutData> waiting = [];
    private readonly KTimer timer = new();

    /// <summary><c>Clock.UnscaledNow</c> when the present message appeared.</summary>
    private double since;

    public void NewLumenTVAlarm(LumenTVShortCutData? data)
    {
        if (data == null || NoticeManager.Instance.Find<Notice_LumenTV>() != null || waiting.Exists(other => other.uid == data.uid))
            return;
        waiting.Add(data);
        if (waiting.Count == 1)
        {
            Process();
            return;
        }
        double left = since + M_DIFF_TOOLTIP_DURATION - Clock.UnscaledNow;
        if (left > 0)
            timer.Start((float)left, RemoveAndProcess);
        else
            RemoveAndProcess();
    }

    public void RemoveLumenTvAlarm(long uid) => waiting.RemoveAll(data => data.uid == uid);

    public void Begin(LumenTVShortCutData data)
    {
        waiting.Clear();
        waiting.Add(data);
        Process();
    }

    public void Process()
    {
        Ani_Tooltip.Show(false);
        if (waiting.Count == 0)
        {
            timer.Start(OutGameConfigration.configData.LUMEN_TV_NOTI_TIME, OffIcon);
            return;
        }
        since = Clock.UnscaledNow;
        Obj_Icon.Show(true);
        Label_Text.Say("TXT_LOBBY_SPECTATE_NOTI", waiting[0].name);
        Ani_Tooltip.Show(true);
        timer.Start(waiting.Count == 1 ? tooltipLength + M_DIFF_TOOLTIP_DURATION : M_DIFF_TOOLTIP_DURATION, RemoveAndProcess);
    }

    public void RemoveAndProcess()
    {
        if (waiting.Count > 0)
            waiting.RemoveAt(0);
        Process();
    }

    public void OffIcon()
    {
        timer.Stop();
        Obj_Icon.Show(false);
        Ani_Tooltip.Show(false);
    }

    public void ForceCancel()
    {
        waiting.Clear();
        OffIcon();
    }

    [TrellisEventHandler]
    public void OnClick_ShowLumenTV()
    {
        SceneLobby.ShowLumenTV();
        waiting.Clear();
    }

    protected override void HookFrame() => timer.Update();
}
