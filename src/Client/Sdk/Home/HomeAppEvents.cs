namespace RuneClash.Sdk;

/// <summary>Reports the link with which the game was opened.</summary>
internal sealed class HomeAppEvents(HomePlatform home)
{
    private bool hasTold;

    /// <summary>Does nothing. The platform's only rewards are those for coupons, which <see cref="HomePages"/> reports.</summary>
    public void vlg_appEvents_setRewardDelegate(int handler) { }

    public void vlg_appEvents_setDeepLinkDelegate(int handler)
    {
        if (!hasTold && HomePlatform.Link is { } link)
            home.Answer(handler, ("uri", link));
        hasTold = true;
    }
}
