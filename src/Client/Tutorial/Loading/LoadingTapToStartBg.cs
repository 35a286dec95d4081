namespace RuneClash.Tutorial;

/// <summary>
/// Loading screen for a single lesson. A lesson uses it if its `SEQUANCE_CHECK` in `tutorial.csv` is 2. At present no lesson does.
/// </summary>
public sealed class LoadingTapToStartBg : LessonLoading
{
    public UILabel? percentLbl;

    protected override void ShowValue(float ratio, float filled) => percentLbl.Write(BaseInGameUserInfo.Percent(ratio));
}
