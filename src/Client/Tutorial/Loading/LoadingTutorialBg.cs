namespace RuneClash.Tutorial;

/// <summary>Loading screen that shows several lessons along a bar. The bar grows from the last finished lesson to the next one.</summary>
public sealed class LoadingTutorialBg : LessonLoading
{
    public UILabel? dialogueLabel;
    public UILabel? percentLabel;
    public SceneObject? tempGridSlot;

    // The slots of the lessons are added to SlotRoot_Transform, on the line from Start_Transform to End_Transform.
    public Transform? SlotRoot_Transform;
    public Transform? Start_Transform;
    public Transform? End_Transform;

    /// <summary>Seconds in which the bar fills when it shows no real progress.</summary>
    public float fakeLoadTime = 2;

    private LoadingTutorialSlot? curTutorialSlot;
    private bool bFakeLoad;
    private float fakeLoadTick;

    /// <summary>Whether this loading screen shows the lesson.</summary>
    public static bool IsInSequence(TutorialProperty? lesson) => lesson is { SEQUANCE_CHECK: 1 };

    public override void OnInit()
    {
        List<TutorialProperty> lessons = DB.Instance.GetTutorialPropList_SortIndex().FindAll(IsInSequence);
        int current = lessons.FindIndex(static row => !MainSystem.userData.IsCleardTutorial(row.ID));
        prevValue = current < 0 ? 0 : (float)current / lessons.Count;
        nextValue = current < 0 ? 1 : (current + 1f) / lessons.Count;
        base.OnInit();
        Describe(current < 0 ? null : lessons[current]);
        ShowSlots(lessons, current);
    }

    public override void LoadDone()
    {
        bFakeLoad = false;
        base.LoadDone();
        curTutorialSlot?.OnPlay();
    }

    public void FakeLoadStart() => bFakeLoad = true;

    protected override void ShowValue(float ratio, float filled) => percentLabel.Write(BaseInGameUserInfo.Percent(filled));

    protected override void HookFrame()
    {
        if (!bFakeLoad)
            return;
        // If a paused battle has left the clock stopped, animations would stand still. This is only a safeguard, because
        // `SceneGame.OnClear` normally starts the clock again.
        if (Clock.Scale == 0)
            Clock.Scale = 1;
        fakeLoadTick += Clock.UnscaledDelta;
        if (fakeLoadTick < fakeLoadTime)
            LoadSetValue(fakeLoadTick / fakeLoadTime);
        else
            LoadDone();
    }

    private void Describe(TutorialProperty? lesson)
    {
        dialogueLabel.Write(lesson == null ? "EMPTY" : StringTable.Get(lesson.LOADING_DESC));
        if (
            lesson is { LOADING_BG: not "" }
            && MainSystem.TextureManager.GetTexture(K.Resources.GetTutorialBG(lesson.LOADING_BG)) is { } own
        )
            bgTexture?.mainTexture = own;
    }

    private void ShowSlots(List<TutorialProperty> lessons, int current)
    {
        if (tempGridSlot == null || SlotRoot_Transform == null || Start_Transform == null || End_Transform == null)
            return;
        for (int i = 0; i < lessons.Count; i++)
        {
            LoadingTutorialSlot slot = UiTree.Add(SlotRoot_Transform, tempGridSlot).Get<LoadingTutorialSlot>()!;
            slot.Obj.SetActive(true);
            // where the bar ends when this lesson is loaded
            slot.Transform.LocalPosition = Vec3.Lerp(Start_Transform.LocalPosition, End_Transform.LocalPosition, (i + 1f) / lessons.Count);
            slot.SetTutorialProp(lessons[i], MainSystem.userData.IsCleardTutorial(lessons[i].ID), i == current);
            if (i == current)
                curTutorialSlot = slot;
        }
    }
}
