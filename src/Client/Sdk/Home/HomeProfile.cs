using VelmoraS;

namespace RuneClash.Sdk;

internal sealed class HomeProfile(HomePlatform home)
{
    public const string VERSION = "home";

    public void vlg_profile_setCharacterID(string id)
    {
        if (home.State.CharacterId == id)
            return;
        home.State.CharacterId = id;
        home.Keep();
    }
}

/// <summary>There is nobody who sends mail: whatever the player wants of it counts as given up.</summary>
internal sealed class HomeEmail(HomePlatform home)
{
    public const string VERSION = "home";

    public int vlg_emailauth_execute(int action, string values, int handler)
    {
        home.Answer(handler, ("response", new Dictionary<string, object?> { ["resultCode"] = EmailAuth.CANCELED, ["resultMessage"] = "", ["resultData"] = new Dictionary<string, object?>() }));
        return 0;
    }
}
