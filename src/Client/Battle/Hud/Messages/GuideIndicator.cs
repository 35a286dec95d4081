/*
 * Sorts the authored parts into groups by their index, shows the one group that belongs to the
 * kind of hint, and hides it when its time has run out. `OnInit` is the entry: it rebuilds both
 * dictionaries, hides the parts and then shows the group with its text. From then on `HookFrame`
 * counts `tickTime` down and passes the remaining share to the bars. The group itself isn't
 * stored; `visibleTypeToIndex` derives it from `type` in each frame.
 */
using K.Logic.BT;

namespace RuneClash.Battle;

/// <summary>A hint of a tutorial with a bar that shows how long it stays.</summary>
public sealed class GuideIndicator : Component
{
    public List<TimeObject> timeObjList = [];

    private readonly Dictionary<int, List<TimeObject>> timeObjDic = [];
    private readonly Dictionary<int, string> timeStrKeyDic = [];
    private BT_VisibleTypes type;
    /// <summary>
    /// Full duration in seconds. It stays fixed as the divisor for the bar, while `tickTime` runs
    /// down from it.
    /// </summary>
    private float lifeTime;
    private float tickTime;

    /// <summary>One part of the hint. Parts with the same <see cref="index"/> form a group and are shown together.</summary>
    [Authored]
    public sealed class TimeObject
    {
        public int index;
        public SceneObject? obj;
        public string strKey = "";
        public UISprite? progressBar;
        public SceneObject? contentTxt_Root;
        public UILabel? contentTxt_Lbl;
    }

    /// <param name="key">
    /// Key of the text. Used only if no part has a text of its own, and only for groups with an index from 1 to
    /// <paramref name="lifeTime"/>.
    /// </param>
    public void OnInit(BT_VisibleTypes kind, string key, float lifeTime)
    {
        this.lifeTime = tickTime = lifeTime;
        type = kind;
        timeObjDic.Clear();
        timeStrKeyDic.Clear();
        foreach (TimeObject part in timeObjList)
        {
            if (part == null)
                continue;
            if (!timeObjDic.TryGetValue(part.index, out List<TimeObject>? group))
                timeObjDic[part.index] = group = [];
            group.Add(part);
            // If several parts of a group have a text, the last one in the list wins, and the
            // whole group shows it.
            if (part.strKey != "")
                timeStrKeyDic[part.index] = part.strKey;
        }
        // A single text found above rules the key out for all groups. The cast drops the fraction:
        // 3.7 fills the groups 3, 2 and 1, but 1.5 fills only group 1.
        if (timeStrKeyDic.Count == 0 && key != "")
            for (int index = (int)lifeTime; index >= 1; index--)
                timeStrKeyDic[index] = key;
        // The group of an earlier call may still be visible, so the whole list is hidden, not just
        // one group.
        OffGameobjectList();
        int shown = visibleTypeToIndex(kind);
        OnGameobjectList(shown);
        OnTextList(shown);
    }

    public static int visibleTypeToIndex(BT_VisibleTypes kind) =>
        kind switch
        {
            BT_VisibleTypes.GuideIndicator_Ready => 1,
            BT_VisibleTypes.GuideToolTip => 2,
            _ => 0,
        };

    public void OffGameobjectList()
    {
        foreach (TimeObject part in timeObjList)
            part?.obj.Show(false);
    }

    public void OnGameobjectList(int group)
    {
        foreach (TimeObject part in Parts(group))
            part.obj.Show(true);
    }

    public void OnTextList(int group)
    {
        string key = timeStrKeyDic.GetValueOrDefault(group, "");
        foreach (TimeObject part in Parts(group))
        {
            part.contentTxt_Root.Show(key != "");
            if (key != "" && part.contentTxt_Lbl.IsAlive())
                part.contentTxt_Lbl.text = StringTable.Get(key);
        }
    }

    public void OnUpdateProgressBar(int group, float ratio)
    {
        foreach (TimeObject part in Parts(group))
            if (part.progressBar.IsAlive())
                part.progressBar.fillAmount = ratio;
    }

    protected override void HookFrame()
    {
        if (tickTime <= 0)
            return;
        tickTime -= Clock.Delta;
        // With a `lifeTime` of 4 and 1 second left, the bar is at 0.25. The last step can take
        // `tickTime` below 0, hence the clamp.
        OnUpdateProgressBar(visibleTypeToIndex(type), lifeTime > 0 ? float.Clamp(tickTime / lifeTime, 0, 1) : 0);
        if (tickTime <= 0)
            OffGameobjectList();
    }

    /// <summary>
    /// An unknown group gives a new empty list that isn't stored, so the loops of the callers do
    /// nothing.
    /// </summary>
    private List<TimeObject> Parts(int group) => timeObjDic.GetValueOrDefault(group) ?? [];
}
