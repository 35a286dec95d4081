namespace RuneClash.Tutorial;

/// <summary>Before the very first lesson.</summary>
public sealed class LoadingTapToStartBg : LessonLoading
{
    public UILabel? percentLbl;

    protected override void ShowValue(float ratio, float filled) => Pictures.Write(percentLbl, BaseInGameUserInfo.Percent(ratio));
}
