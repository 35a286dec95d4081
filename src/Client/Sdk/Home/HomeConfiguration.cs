/*
 * Holds settings as get and set pairs that differ in where the value lives. The log switch sits in
 * the shared `HomePlatform`, where `HomeLog` reads it before each event, and the language sits in
 * the platform's state. The others are fields here, empty or false until set.
 */
namespace RuneClash.Sdk;

/// <summary>Settings of the platform. Only the language is stored. The game sets the others at each start.</summary>
internal sealed class HomeConfiguration(HomePlatform home)
{
    public const string VERSION = "home";

    private string gameCode = "";
    private string zone = "";
    private bool hasFixedPlayerId;

    public bool vlg_configuration_getUseLog() => home.UsesLog;

    public void vlg_configuration_setUseLog(bool use) => home.UsesLog = use;

    public string vlg_configuration_getGameCode() => gameCode;

    public void vlg_configuration_setGameCode(string code) => gameCode = code;

    public string vlg_configuration_getZone() => zone;

    public void vlg_configuration_setZone(string name) => zone = name;

    public bool vlg_configuration_getUseFixedPlayerId() => hasFixedPlayerId;

    public void vlg_configuration_setUseFixedPlayerId(bool use) => hasFixedPlayerId = use;

    public int vlg_configuration_getLanguage() => home.State.Language;

    public void vlg_configuration_setLanguage(int language)
    {
        // Setting the same language again ends here, so `Keep` runs only after a change.
        if (home.State.Language == language)
            return;
        home.State.Language = language;
        home.Keep();
    }
}
