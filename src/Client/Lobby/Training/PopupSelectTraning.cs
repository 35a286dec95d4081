namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupSelectTraning() : PopupShell("ui/popup/popup_Training");

/// <summary>Practice: against whom, and how hard.</summary>
public sealed class PopupSelectTraning : GUIWindowBase
{
    public enum enumPage { selectHr, selectDiff }

    public SceneObject? selectHrPage, selectDiffPage, selectHrBtn, selectDiffBtn, tempHrBtn;
    public Transform? tempHrBtnRoot, hrBtnRoot;
    public Grid? hrBtnGrid;
    public UISprite? hrImage;
    public UILabel? hrName;

    private readonly List<HRButtonSlot> hrBtnList = [];
    private DiffButtonSlot[] diffBtnList = [];
    private int selectedHrId = -1;
    private enumDifficulty selectedDiff = enumDifficulty.None;

    public enumPage pageType { get; private set; }

    public override void onCreate()
    {
        base.onCreate();
        tempHrBtn.OrNone()?.SetActive(false);
        diffBtnList = [.. (selectDiffPage.OrNone() ?? Obj).All<DiffButtonSlot>(true)];
        foreach (DiffButtonSlot button in diffBtnList)
            button.SetInfo(OnSelectDiff);
    }

    public override void onShow(object?[] param)
    {
        base.onShow(param);
        Show();
    }

    public void Show()
    {
        pageType = enumPage.selectHr;
        RefresthPage();
    }

    public void RefresthPage()
    {
        selectHrPage.OrNone()?.SetActive(pageType == enumPage.selectHr);
        selectDiffPage.OrNone()?.SetActive(pageType == enumPage.selectDiff);
        if (pageType == enumPage.selectHr)
            RefreshSelectHr();
        else
            RefreshSelectDiff();
    }

    [TrellisEventHandler]
    public void OnClick_HrSelect()
    {
        pageType = enumPage.selectDiff;
        RefresthPage();
    }

    [TrellisEventHandler]
    public void OnClick_Play()
    {
        if (MainSystem.userData.CanEnterBattle())
            MainSystem.trainingAI.PlayTraining(MainSystem.userData.rankID, selectedHrId, selectedDiff);
        else
            CloseWindow(true);
    }

    /// <returns>false: this is the first page.</returns>
    public bool GoPrevPage()
    {
        if (pageType == enumPage.selectHr)
            return false;
        Show();
        return true;
    }

    public override bool onBack() => !GoPrevPage() && base.onBack();

    private void RefreshSelectHr()
    {
        selectedHrId = -1;
        selectHrBtn.OrNone()?.SetActive(false);
        List<int> heralds = K.Utils.ContentLock.GetUsableTrainingHrIds(MainSystem.userData.TopRankPoint);
        for (int i = 0; i < heralds.Count; i++)
        {
            if (i == hrBtnList.Count)
                hrBtnList.Add(UiTree.Add(hrBtnRoot!, tempHrBtn!).Get<HRButtonSlot>()!);
            hrBtnList[i].Transform.SetParent(hrBtnRoot, false);
            hrBtnList[i].SetInfo(heralds[i], heralds[i], i, OnSelectHr);
            hrBtnList[i].SetNoSelect();
        }
        for (int i = heralds.Count; i < hrBtnList.Count; i++)
        {
            hrBtnList[i].SetEmpty();
            hrBtnList[i].Transform.SetParent(tempHrBtnRoot, false);
        }
        hrBtnGrid.OrNone()?.Reposition();
    }

    private void OnSelectHr(int index)
    {
        selectedHrId = hrBtnList[index].m_HrId;
        foreach (HRButtonSlot button in hrBtnList)
            button.SetSelect(button.m_HrId == selectedHrId);
        selectHrBtn.OrNone()?.SetActive(true);
    }

    private void RefreshSelectDiff()
    {
        selectedDiff = enumDifficulty.None;
        foreach (DiffButtonSlot button in diffBtnList)
            button.SetNoSelect();
        selectDiffBtn.OrNone()?.SetActive(false);
        if (DB_OutGame.Instance.FindCardPortrait(selectedHrId, DB.Instance.GetDefaultHrSkinId(selectedHrId)) is not { } portrait)
            return;
        if (hrImage.IsAlive())
        {
            hrImage.atlas = MainSystem.AtlasManager.GetAtlas(portrait.TRAINING_ATLAS);
            hrImage.spriteName = portrait.TRAINING_SPRITE;
        }
        if (hrName.IsAlive() && DB.Instance.FindCardProperty(portrait.CARD_ID) is { } card)
            hrName.text = card.GetCARD_NAME();
    }

    private void OnSelectDiff(enumDifficulty difficulty)
    {
        selectedDiff = difficulty;
        foreach (DiffButtonSlot button in diffBtnList)
            button.SetSelect(button.m_Difficulty == difficulty);
        selectDiffBtn.OrNone()?.SetActive(true);
    }
}
