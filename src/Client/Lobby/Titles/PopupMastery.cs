/*
 * Shows how far a Herald's mastery has come and lists the grades of the mastery table.
 * PopupMastery.Refresh takes the card's points, finds the current and next grade through
 * HrMasteryManager, and fills the progress bar. It then sorts the table by grade and gives each
 * PopupMasterySlot its grade together with the one before, from which the slot works out the
 * points for that step.
 */
using K.HTTP;

namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupMastery() : PopupShell("ui/popup/PopupMastery");

/// <summary>Shows the player's mastery of a Herald, and all grades that he can reach.</summary>
public sealed class PopupMastery : GUIWindowBase
{
    public UILabel? titleLabel;
    public UILabel? expLabel;
    public ProgressBar? expSlider;

    /// <summary>Says how mastery is earned.</summary>
    public UILabel? expTooltip;

    public ScrollView? listScroll;
    public PopupMasterySlot? listPrefab;
    public Grid? listGrid;

    /// <summary>
    /// Created by the first Refresh and used again by later ones.
    /// </summary>
    private Rows<PopupMasterySlot>? grades;

    public void Refresh(Card? herald)
    {
        if (herald == null)
        {
            CloseWindow(true);
            return;
        }
        HRMasteryProperty? reached = HrMasteryManager.GetCurGradeData(herald.masteryPoint);
        HRMasteryProperty? next = HrMasteryManager.GetNextGradeData(herald.masteryPoint);
        titleLabel.Say("TXT_HR_MASTERY_TITLE", DB.Instance.FindCardProperty(herald.cardBaseId)?.GetCARD_NAME() ?? "");
        expTooltip.Say("TXT_HR_MASTERY_TOOLTIP");
        // EXP counts from zero mastery, so the reached grade's EXP is subtracted from both
        // numbers. With 160 points between grades at 100 and 250, this passes 60 of 150.
        ShowProgress(herald.masteryPoint - (reached?.EXP ?? 0), (next?.EXP ?? 0) - (reached?.EXP ?? 0), next != null);
        HRMasteryProperty[] all = [.. DB_OutGame.Instance.HRMasteryTable.Values.OrderBy(static grade => grade.GRADE)];
        grades ??= new(listPrefab, listGrid);
        // The sort above matters here, because the row before must be the next lower grade.
        grades.Show(all, (slot, grade, i) => slot.Refresh(grade, i == 0 ? null : all[i - 1], grade == reached));
        listScroll.OrNone()?.ResetPosition();
    }

    private void ShowProgress(int done, int needed, bool hasNext)
    {
        // The cast prevents integer division, which would turn 60 / 150 into 0 instead of 0.4.
        // Without a next grade, the bar is full.
        expSlider.OrNone()?.value = hasNext && needed > 0 ? (float)done / needed : 1;
        if (hasNext)
            expLabel.Say("TXT_HR_MASTERY_EXP", done, needed);
        else
            expLabel.Say("TXT_GAUGE_MAX");
    }
}

/// <summary>A grade of mastery.</summary>
public class PopupMasterySlot : Component
{
    public UISprite? iconSprite;
    public UILabel? expLabel;
    public UILabel? detailLabel;

    /// <summary>Marks the grade that the player has reached.</summary>
    public SceneObject? myToggle;

    public void Refresh(HRMasteryProperty grade, HRMasteryProperty? before, bool isReached)
    {
        string name = StringTable.Get(grade.NAME);
        Pictures.Show(iconSprite, grade.ATLAS, grade.ICON);
        // Shows the points for this step alone: 150 for a grade at 250 after one at 100. The first
        // grade shows its whole EXP.
        expLabel.Say("TXT_HR_MASTERY_EXP_CONDITION", name, grade.EXP - (before?.EXP ?? 0));
        detailLabel.Say(grade.DESC, name);
        myToggle.Show(isReached);
    }
}
