namespace RuneClash.Tutorial;

/// <summary>Loading screen of the very first lesson.</summary>
public sealed class LoadingTapToStartBg : LessonLoading
{
    public UILabel? percentLbl;

    protected override void ShowValue(float ratio, float filled) => percentLbl.Write(BaseInGameUserInfo.Percent(ratio));
}
