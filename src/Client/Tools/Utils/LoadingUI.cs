namespace RuneClash.App;

/// <summary>What is shown while one scene gives way to the next.</summary>
public enum LoadingUI
{
    None = 1,
    SmallIcon,
    LoadingImage,
    FadeInOut,
    FadeInOutAndSmallIcon,
    LoadingTutorial,
    LoadingTutorialWithFake,
    LoadingVersus_Pvp,
    LoadingVersus_Arena,
    LoadingChallenge,
    LoadingFirstTutorial,
}
