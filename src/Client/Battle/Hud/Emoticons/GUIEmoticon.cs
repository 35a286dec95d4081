namespace RuneClash.Battle;

/// <summary>
/// Shows emoticons at the side of the player who sent them. Those of spectators are shown at the side of the player whom they address.
/// </summary>
public sealed class GUIEmoticon : Component
{
    public GUIEmoticonSlot? LeftSlot;
    public GUIEmoticonSlot? RightSlot;
    public GUIEmoticonSlot? OriginObserverSlot;
    public UIWidget? ObserverLeftPosition;
    public UIWidget? ObserverRightPosition;
    public int m_ObserverEmoticonRandomYPos = 100;

    /// <summary>Difference in depth between the balloons of two emoticons. It is larger than the depths within one balloon.</summary>
    private const int DepthOfOne = 100;

    private readonly List<GUIEmoticonSlot> leftCrowd = [];
    private readonly List<GUIEmoticonSlot> rightCrowd = [];

    public void Initialize()
    {
        LeftSlot.OrNone()?.SetLeftRight(true);
        RightSlot.OrNone()?.SetLeftRight(false);
        LeftSlot.OrNone()?.Hide();
        RightSlot.OrNone()?.Hide();
        EmoticonManager.Instance.LoadAll();
        InitEmoticonObserverSlots();
    }

    /// <summary>Shows an emoticon of a player. It replaces his last one.</summary>
    public void RecvMsg(bool isLeft, int emoticonID)
    {
        if (RowOf(emoticonID) is not { } row || (isLeft ? LeftSlot : RightSlot).OrNone() is not { } slot)
            return;
        slot.Show();
        slot.OnPlayEmoticon(row, null, 0, false);
    }

    public void RecvObserverMsg(bool isLeft, int emoticonId)
    {
        List<GUIEmoticonSlot> slots = isLeft ? leftCrowd : rightCrowd;
        if (RowOf(emoticonId) is not { } row || slots.Count == 0)
            return;
        // despite its name, `IsCanUse` tells whether a slot is in use
        GUIEmoticonSlot slot = slots.Find(static free => !free.IsCanUse()) ?? slots.MaxBy(static busy => busy.GetStartOverTime())!;
        slot.Show();
        slot.SetLeftRight(isLeft);
        slot.SetCustomDepth(0);
        // players don't hear the emoticons of spectators
        slot.OnPlayEmoticon(
            row,
            isLeft ? ObserverLeftPosition : ObserverRightPosition,
            m_ObserverEmoticonRandomYPos,
            isMute: MainSystem.GameMain.GetBottomUser() == MainSystem.userId
        );
        // The older a balloon, the higher its depth, so that newer ones don't cover it.
        IEnumerable<GUIEmoticonSlot> newestFirst = slots
            .Where(static busy => busy.IsCanUse())
            .OrderBy(static busy => busy.GetStartOverTime());
        foreach ((int place, GUIEmoticonSlot shown) in newestFirst.Index())
            shown.SetCustomDepth(place * DepthOfOne);
    }

    private static EmoticonProperty? RowOf(int id) =>
        SceneGame.Instance == null || UserData.Option_Emoticon_Mute ? null : DB.Instance.FindEmoticonProperty(id);

    private void InitEmoticonObserverSlots()
    {
        foreach (GUIEmoticonSlot old in leftCrowd.Concat(rightCrowd))
            Engine.Destroy(old.OrNone()?.Obj);
        leftCrowd.Clear();
        rightCrowd.Clear();
        if (!OriginObserverSlot.IsAlive())
            return;
        OriginObserverSlot.Hide();
        for (int i = 0; i < DB.Instance.ConfigData.SPECTATE_EMOTICON_SHOW_LIMIT; i++)
        {
            leftCrowd.Add(Copy(OriginObserverSlot));
            rightCrowd.Add(Copy(OriginObserverSlot));
        }
    }

    private GUIEmoticonSlot Copy(GUIEmoticonSlot origin)
    {
        GUIEmoticonSlot copy = Engine.Copy(origin.Obj, Transform).Get<GUIEmoticonSlot>()!;
        copy.Hide();
        return copy;
    }
}
