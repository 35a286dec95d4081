namespace RuneClash.App;

/// <summary>What the screen shows while the next scene is loaded.</summary>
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
