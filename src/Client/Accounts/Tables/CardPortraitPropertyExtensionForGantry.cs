/*
 * Turns the colour parts of a portrait row into a Color; each method first has the row set the
 * parts that it then reads.
 */
namespace RuneClash.Accounts;

/// <summary>Colours of a Herald in the interface.</summary>
public static class CardPortraitPropertyExtensionForGantry
{
    public static Color GetLobbyColor(this CardPortraitProperty prop)
    {
        prop.SetLobbyColor();
        return new(prop.LobbyColorR, prop.LobbyColorG, prop.LobbyColorB);
    }

    public static Color GetSelectColor(this CardPortraitProperty prop)
    {
        prop.SetSelectColor();
        return new(prop.SelectColorR, prop.SelectColorG, prop.SelectColorB);
    }
}
