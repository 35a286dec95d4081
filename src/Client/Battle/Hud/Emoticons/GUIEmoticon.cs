using System.Collections.Generic;
using System.Linq;
using Gantry;
using K.Logic;
using Trellis;

namespace RuneClash.Battle;

/// <summary>Shows what players and spectators say to each other, at the side of the player whom it concerns.</summary>
public sealed class GUIEmoticon : Component
{
    public GUIEmoticonSlot? LeftSlot;
    public GUIEmoticonSlot? RightSlot;
    public GUIEmoticonSlot? OriginObserverSlot;
    public UIWidget? ObserverLeftPosition;
    public UIWidget? ObserverRightPosition;
    public int m_ObserverEmoticonRandomYPos = 100;

    private readonly List<GUIEmoticonSlot> ObserverEmoticons_Left = [];
    private readonly List<GUIEmoticonSlot> ObserverEmoticons_Right = [];

    public void Initialize()
    {
        LeftSlot.OrNone()?.SetLeftRight(true);
        RightSlot.OrNone()?.SetLeftRight(false);
        LeftSlot.OrNone()?.Hide();
        RightSlot.OrNone()?.Hide();
        EmoticonManager.Instance.LoadAll();
        InitEmoticonObserverSlots();
    }

    /// <summary>What a player says next takes the place of what he said last.</summary>
    public void RecvMsg(bool isLeft, int emoticonID)
    {
        if (RowOf(emoticonID) is not { } row || (isLeft ? LeftSlot : RightSlot).OrNone() is not { } slot)
            return;
        slot.Show();
        slot.OnPlayEmoticon(row, null, 0, false);
    }

    public void RecvObserverMsg(bool isLeft, int emoticonId)
    {
        List<GUIEmoticonSlot> slots = isLeft ? ObserverEmoticons_Left : ObserverEmoticons_Right;
        if (RowOf(emoticonId) is not { } row || slots.Count == 0)
            return;
        GUIEmoticonSlot slot = slots.Find(static free => !free.IsCanUse()) ?? slots.MaxBy(static busy => busy.GetStartOverTime())!;
        slot.Show();
        slot.SetLeftRight(isLeft);
        // who fights hears only his opponent
        slot.OnPlayEmoticon(row, isLeft ? ObserverLeftPosition : ObserverRightPosition, m_ObserverEmoticonRandomYPos, MainSystem.GameMain.GetBottomUser() == MainSystem.userId);
    }

    private static EmoticonProperty? RowOf(int id) => SceneGame.Instance == null || UserData.Option_Emoticon_Mute ? null : DB.Instance.FindEmoticonProperty(id);

    private void InitEmoticonObserverSlots()
    {
        foreach (GUIEmoticonSlot old in ObserverEmoticons_Left.Concat(ObserverEmoticons_Right))
            Engine.Destroy(old.OrNone()?.Obj);
        ObserverEmoticons_Left.Clear();
        ObserverEmoticons_Right.Clear();
        if (!OriginObserverSlot.IsAlive())
            return;
        OriginObserverSlot.Hide();
        for (int i = 0; i < DB.Instance.ConfigData.SPECTATE_EMOTICON_SHOW_LIMIT; i++)
        {
            ObserverEmoticons_Left.Add(Copy(OriginObserverSlot));
            ObserverEmoticons_Right.Add(Copy(OriginObserverSlot));
        }
    }

    private GUIEmoticonSlot Copy(GUIEmoticonSlot origin)
    {
        GUIEmoticonSlot copy = Engine.Copy(origin.Obj, Transform).Get<GUIEmoticonSlot>()!;
        copy.Hide();
        return copy;
    }
}
