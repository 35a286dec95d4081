using VelmoraS;

namespace RuneClash.Sdk;

/// <summary>Stores the user id that the player has on the game's server.</summary>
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

/// <summary>
/// Takes the place of the platform's e-mail accounts, which the home server doesn't have. Shows a code instead, with which the player can
/// use his account on another computer.
/// </summary>
internal sealed class HomeEmail(HomePlatform home)
{
    public const string VERSION = "home";

    public int vlg_emailauth_execute(int action, string values, int handler)
    {
        home.Account.ShowCode();
        home.Answer(
            handler,
            (
                "response",
                new Dictionary<string, object?>
                {
                    ["resultCode"] = EmailAuth.CANCELED,
                    ["resultMessage"] = "",
                    ["resultData"] = new Dictionary<string, object?>(),
                }
            )
        );
        return 0;
    }
}
