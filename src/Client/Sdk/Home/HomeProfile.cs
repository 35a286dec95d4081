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
