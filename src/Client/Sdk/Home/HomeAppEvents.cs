namespace RuneClash.Sdk;

/// <summary>Tells of the link with which the game was opened.</summary>
internal sealed class HomeAppEvents(HomePlatform home)
{
    private bool hasTold;

    /// <summary>There is nobody who would give anything.</summary>
    public void vlg_appEvents_setRewardDelegate(int handler) { }

    public void vlg_appEvents_setDeepLinkDelegate(int handler)
    {
        if (!hasTold && HomePlatform.Link is { } link)
            home.Answer(handler, ("uri", link));
        hasTold = true;
    }
}
