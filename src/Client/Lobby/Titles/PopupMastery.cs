using System.Collections.Generic;
using System.Linq;
using Gantry;
using K.HTTP;
using K.Logic;
using Trellis;

namespace RuneClash.Lobby;

/// <summary>How well the player knows one of his Heralds, and what is still to come.</summary>
public sealed class PopupMastery : GUIWindowBase
{
    public UILabel? titleLabel, expLabel;
    public ProgressBar? expSlider;

    /// <summary>Says how it is earned.</summary>
    public UILabel? expTooltip;

    public ScrollView? listScroll;
    public PopupMasterySlot? listPrefab;
    public Grid? listGrid;

    private readonly List<PopupMasterySlot> itemList = [];

    public void Refresh(Card? selected)
    {
        Pictures.Write(expTooltip, StringTable.Get("TXT_HR_MASTERY_TOOLTIP"));
        if (selected == null)
        {
            CloseWindow(true);
            return;
        }
        Pictures.Write(titleLabel, StringTable.GetFormat("TXT_HR_MASTERY_TITLE", DB.Instance.FindCardProperty(selected.cardBaseId)?.GetCARD_NAME() ?? ""));
        HRMasteryProperty? current = HrMasteryManager.GetCurGradeData(selected.masteryPoint), next = HrMasteryManager.GetNextGradeData(selected.masteryPoint);
        ShowProgress(selected.masteryPoint - (current?.EXP ?? 0), (next?.EXP ?? 0) - (current?.EXP ?? 0), next != null);
        Clear();
        HRMasteryProperty? before = null;
        foreach (HRMasteryProperty row in DB_OutGame.Instance.HRMasteryTable.Values.OrderBy(static row => row.GRADE))
        {
            PopupMasterySlot slot = UiTree.Add(listGrid!.Transform, listPrefab!.Obj).Get<PopupMasterySlot>()!;
            slot.Obj.SetActive(true);
            slot.Refresh(row, before, row == current);
            itemList.Add(slot);
            before = row;
        }
        listGrid.OrNone()?.Reposition();
        listScroll.OrNone()?.ResetPosition();
    }

    public override void onCreate()
    {
        base.onCreate();
        listPrefab.OrNone()?.Obj.SetActive(false);
    }

    public override void onClose()
    {
        Clear();
        base.onClose();
    }

    private void ShowProgress(int done, int needed, bool hasNext)
    {
        expSlider.OrNone()?.value = hasNext && needed > 0 ? (float)done / needed : 1;
        Pictures.Write(expLabel, hasNext ? StringTable.GetFormat("TXT_HR_MASTERY_EXP", done, needed) : StringTable.Get("TXT_GAUGE_MAX"));
    }

    private void Clear()
    {
        foreach (PopupMasterySlot slot in itemList)
            Engine.Destroy(slot.Obj);
        itemList.Clear();
    }
}

/// <summary>One grade.</summary>
public class PopupMasterySlot : Component
{
    public UISprite? iconSprite;
    public UILabel? expLabel, detailLabel;

    /// <summary>The player is here.</summary>
    public SceneObject? myToggle;

    /// <param name="mdata2">The grade before it.</param>
    public void Refresh(HRMasteryProperty mdata1, HRMasteryProperty? mdata2, bool isMy)
    {
        string name = StringTable.Get(mdata1.NAME);
        Pictures.Show(iconSprite, mdata1.ATLAS, mdata1.ICON);
        Pictures.Write(expLabel, StringTable.GetFormat("TXT_HR_MASTERY_EXP_CONDITION", name, mdata1.EXP - (mdata2?.EXP ?? 0)));
        Pictures.Write(detailLabel, StringTable.GetFormat(mdata1.DESC, name));
        myToggle.OrNone()?.SetActive(isMy);
    }
}
