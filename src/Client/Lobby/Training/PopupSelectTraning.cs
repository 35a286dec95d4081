/*
 * Wires the difficulty buttons once in onCreate, then refills the Herald buttons and restores the
 * stored choice on each onShow, through the same handlers that clicks use. These handlers keep the
 * selected Herald and difficulty, which OnClick_Play stores and passes to the battle. Begin must
 * run after onShow, which clears its callback.
 */
namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupSelectTraning() : PopupShell("ui/popup/popup_Training");

/// <summary>
/// Starts a practice battle. The player chooses the opponent's Herald and the difficulty. The last choice is already selected.
/// </summary>
public sealed class PopupSelectTraning : GUIWindowBase
{
    public SceneObject? tempHrBtn;
    public Transform? tempHrBtnRoot;
    public Transform? hrBtnRoot;
    public Grid? hrBtnGrid;

    private readonly List<HRButtonSlot> hrBtnList = [];
    private DiffButtonSlot[] diffBtnList = [];
    private int selectedHrId;
    private enumDifficulty selectedDiff;
    private Action? back;

    public override void onCreate()
    {
        base.onCreate();
        tempHrBtn.Show(false);
        diffBtnList = [.. Obj.All<DiffButtonSlot>(true)];
        foreach (DiffButtonSlot button in diffBtnList)
            button.SetInfo(OnSelectDiff);
    }

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        back = null;
        ShowHeralds();
        // FindIndex gives -1 if the stored Herald is not on offer, and Max turns that into 0, the
        // first button. Hidden buttons keep their old m_HrId, so OwnActive stops them from
        // matching.
        OnSelectHr(
            Math.Max(0, hrBtnList.FindIndex(static button => button.Obj.OwnActive && button.m_HrId == UserData.Option_PracticeHerald))
        );
        OnSelectDiff(UserData.Option_PracticeDifficulty);
    }

    /// <param name="back">Runs after the battle, and opens the window from which the player came.</param>
    public void Begin(Action back) => this.back = back;

    [TrellisEventHandler]
    public void OnClick_Play()
    {
        // The choice is stored even if the battle can't be entered.
        UserData.Option_PracticeHerald = selectedHrId;
        UserData.Option_PracticeDifficulty = selectedDiff;
        if (MainSystem.userData.CanEnterBattle())
            MainSystem.trainingAI.PlayTraining(MainSystem.userData.rankID, selectedHrId, selectedDiff, back);
        else
            CloseWindow(true);
    }

    private void ShowHeralds()
    {
        List<int> heralds = K.Utils.ContentLock.GetUsableTrainingHrIds(MainSystem.userData.TopRankPoint);
        for (int i = 0; i < heralds.Count; i++)
        {
            // Buttons are reused: with 3 buttons and 5 Heralds, only i = 3 and i = 4 add one.
            if (i == hrBtnList.Count)
                hrBtnList.Add(UiTree.Add(hrBtnRoot!, tempHrBtn!).Get<HRButtonSlot>()!);
            hrBtnList[i].Transform.SetParent(hrBtnRoot, false);
            hrBtnList[i].SetInfo(heralds[i], heralds[i], i, OnSelectHr);
        }
        // Surplus buttons leave the grid's parent but stay in the list for later use.
        for (int i = heralds.Count; i < hrBtnList.Count; i++)
        {
            hrBtnList[i].SetEmpty();
            hrBtnList[i].Transform.SetParent(tempHrBtnRoot, false);
        }
        hrBtnGrid.OrNone()?.Reposition();
    }

    private void OnSelectHr(int index)
    {
        // With no buttons, index 0 stops here and the former selection stays.
        if (index >= hrBtnList.Count)
            return;
        selectedHrId = hrBtnList[index].m_HrId;
        foreach (HRButtonSlot button in hrBtnList)
            button.SetSelect(button.m_HrId == selectedHrId);
    }

    private void OnSelectDiff(enumDifficulty difficulty)
    {
        selectedDiff = difficulty;
        foreach (DiffButtonSlot button in diffBtnList)
            button.SetSelect(button.m_Difficulty == difficulty);
    }
}
