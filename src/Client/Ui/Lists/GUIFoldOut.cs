/*
 * Sizes a scrolling list to its rows, places it beside a widget and hides it on a click elsewhere.
 * Initialize has to come first, because it stores the row count, callback and widget that
 * ShowFoldOut needs. ShowFoldOut then registers CheckEventClick, which stays registered until the
 * list is hidden or disabled.
 */
using K.Utils;

namespace RuneClash.Ui;

public enum enumFoldOutDirection
{
    Up,
    Down,
}

/// <summary>
/// A drop-down list that opens above or below a widget. The next click or drag outside closes it. The clicked object doesn't get that
/// click.
/// </summary>
public class GUIFoldOut : Component
{
    private const int M_MAX_SCROLL_COUNT = 8;

    public UILabel? Label_MainLabel;
    public UIReuseScrollView? m_ScrollView;
    public UISprite? Spr_BG;
    public enumFoldOutDirection FoldOutDirection = enumFoldOutDirection.Down;
    public UIButton? Obj_Button;
    public SceneObject? Obj_Arrow;

    private UIReuseScrollView.ChangeIndexDelegate? fill;
    private int rows;
    private UIWidget? target;

    /// <param name="changeScroll">Fills a row.</param>
    /// <param name="targetWidget">The widget above or below which the list opens.</param>
    public void Initialize(int cnt, UIReuseScrollView.ChangeIndexDelegate changeScroll, UIWidget targetWidget)
    {
        rows = cnt;
        fill = changeScroll;
        target = targetWidget;
        SetButtonEnable(true);
        Obj.SetActive(false);
    }

    public void SetButtonEnable(bool isEnable)
    {
        if (Obj_Button.IsAlive())
            Obj_Button.isEnabled = isEnable;
        Obj_Arrow.Show(isEnable);
    }

    public void SetText(string text) => Label_MainLabel.Write(text);

    /// <param name="index">Index of a row that is visible at first.</param>
    public void ShowFoldOut(int index)
    {
        // Before Initialize the target is null, so the list stays hidden and no click handler is
        // registered.
        if (!target.IsAlive() || !Spr_BG.IsAlive() || !m_ScrollView.IsAlive() || m_ScrollView.panel is not { } panel)
        {
            Obj.SetActive(false);
            return;
        }
        Obj.SetActive(true);
        // Caps the visible height, not the row count: with 12 rows of height 40, seen is 8, the
        // background 340 high and the clip region 330.
        int seen = int.Min(rows, M_MAX_SCROLL_COUNT);
        int wide = (int)m_ScrollView.ScaledCellWidth;
        int high = (int)m_ScrollView.ScaledCellHeight;
        Spr_BG.Resize(target.width, seen * high + 20);
        panel.clipRegion = new(0, 0, wide + 5, seen * high + 10);
        Transform.Position = target.Transform.Position;
        // Half of each height makes the edges touch. It must follow the resize, whose new height
        // it reads: a target of 50 and a background of 340 give 25 + 170 = 195.
        int way = target.height / 2 + Spr_BG.height / 2;
        Transform.LocalPosition += new Vec3(0, FoldOutDirection == enumFoldOutDirection.Up ? way : -way, 0);
        // The lambda reads the field on each call, so a later Initialize also changes the callback
        // used here.
        m_ScrollView.Init(rows, (item, place) => fill?.Invoke(item, place));
        m_ScrollView.MoveByIndex(index, false);
        TrellisExtensions.AddClickDelegate(CheckEventClick, true);
    }

    public void HideFoldOut()
    {
        TrellisExtensions.RemoveClickDelegate(CheckEventClick, false, true);
        Obj.SetActive(false);
    }

    protected override void HookDisabled() => TrellisExtensions.RemoveClickDelegate(CheckEventClick, false, true);

    private void CheckEventClick(SceneObject? surface)
    {
        // Clicks on objects under this one, such as its rows, leave the list open.
        if (surface.IsAlive() && surface.Transform.IsBelow(Transform))
            return;
        AudioManager.PlaySFXEtc(EnumSoundData.touch_back);
        HideFoldOut();
        TrellisExtensions.RemoveClickDelegate(CheckEventClick, true, true);
    }
}
