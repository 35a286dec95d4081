/*
 * Holds two kinds of table row, both with CARD_ID as their key, and turns their raw columns into
 * values that are easier to show. The preview row gathers its numbered phase columns into arrays
 * when a phase is first asked for, and then answers by index. The portrait row splits its colour
 * texts into fractions, but only when a caller asks for it: SetLobbyColor and SetSelectColor have
 * to run before the matching colour properties are read.
 */
using System.Globalization;

namespace K.Logic;

/// <summary>The preview of a card: a small battle in up to five phases that shows what the card does.</summary>
public class CardPreviewProperty : IProperty<int>
{
    public int CARD_ID;
    public string PREVIEW_BT = "";
    public int PHASECOUNT = 1;
    public string PHASENAME_1 = "PHASENAME_1";
    public int PHASETIME_1 = 1000;
    public string PHASENAME_2 = "PHASENAME_2";
    public int PHASETIME_2 = 2000;
    public string PHASENAME_3 = "PHASENAME_3";
    public int PHASETIME_3 = 3000;
    public string PHASENAME_4 = "PHASENAME_4";
    public int PHASETIME_4 = 4000;
    public string PHASENAME_5 = "PHASENAME_5";
    public int PHASETIME_5 = 5000;

    /// <summary>
    /// Both arrays are copies made at the first lookup. A change to a PHASENAME or PHASETIME column
    /// after that has no effect on the results.
    /// </summary>
    private string[]? phaseName;
    private int[]? phaseTime;

    public int GetKey() => CARD_ID;

    public string GetPhaseName(int index)
    {
        phaseName ??= [PHASENAME_1, PHASENAME_2, PHASENAME_3, PHASENAME_4, PHASENAME_5];
        // The index starts at 0, and PHASECOUNT hides the columns beyond it. With the default
        // count of 1, index 0 gives PHASENAME_1, but index 1 gives an empty text although
        // PHASENAME_2 has a value.
        return index < PHASECOUNT && phaseName.Valid(index) ? phaseName[index] : "";
    }

    /// <summary>End of a phase, in milliseconds since the preview began. 0 = there is no such phase.</summary>
    public int GetPhaseTimeMS(int index)
    {
        phaseTime ??= [PHASETIME_1, PHASETIME_2, PHASETIME_3, PHASETIME_4, PHASETIME_5];
        return index < PHASECOUNT && phaseTime.Valid(index) ? phaseTime[index] : 0;
    }
}

/// <summary>Images, layouts, colours and the name with which the screens show a Herald.</summary>
public class CardPortraitProperty : IProperty<int>
{
    public int CARD_ID;
    public string TEXTURE_PATH = "";
    public string LOBBY_PREFAB = "";

    /// <summary>Red, green and blue from 0 to 255, separated by underscores. <see cref="SELECT_COLOR"/> has the same format.</summary>
    public string LOBBY_COLOR = "";

    public string DECK_ATLAS = "Ui_Deck";
    public string DECK_PREFAB = "";
    public string SLOT_ATLAS = "";
    public string SLOT_SPRITE = "";
    public string SELECT_COLOR = "";
    public string SELECT_PREFAB = "";
    public string SELECT_BG = "";
    public string HR_NAME = "";
    public string REPLAY_ATLAS = "";
    public string REPLAY_PREFAB = "";
    public string TRAINING_ATLAS = "";
    public string TRAINING_SPRITE = "";
    public string DIALOGUE_PREFAB = "";
    public string DIALOGUE_REPLAY_PREFAB = "";
    public string LOADING_HR_LEFT = "";
    public string LOADING_HR_RIGHT = "";

    /// <summary>
    /// -1 means not read yet. No channel from 0 to 255 can give it, so ReadOnce uses the red value
    /// to tell whether the work is done.
    /// </summary>
    private float lobbyColorR = -1f;
    private float lobbyColorG = -1f;
    private float lobbyColorB = -1f;
    private float selectColorR = -1f;
    private float selectColorG = -1f;
    private float selectColorB = -1f;

    public float LobbyColorR => lobbyColorR;

    public float LobbyColorG => lobbyColorG;

    public float LobbyColorB => lobbyColorB;

    public float SelectColorR => selectColorR;

    public float SelectColorG => selectColorG;

    public float SelectColorB => selectColorB;

    public int GetKey() => CARD_ID;

    public void SetLobbyColor() => ReadOnce(LOBBY_COLOR, ref lobbyColorR, ref lobbyColorG, ref lobbyColorB);

    public void SetSelectColor() => ReadOnce(SELECT_COLOR, ref selectColorR, ref selectColorG, ref selectColorB);

    private static void ReadOnce(string text, ref float red, ref float green, ref float blue)
    {
        if (red >= 0f)
            return;
        string[] parts = text.Split('_');
        // Red, green and blue become fractions: 255_51_0 gives 1, 0.2 and 0. If the text has fewer
        // parts, the channels without one keep the value they had.
        red = Part(parts, 0, red);
        green = Part(parts, 1, green);
        blue = Part(parts, 2, blue);
    }

    private static float Part(string[] parts, int index, float missing)
    {
        if (index >= parts.Length)
            return missing;
        // A part that is not a number counts as 0. The invariant culture keeps the result
        // independent of the language settings of the machine.
        return float.TryParse(parts[index], NumberStyles.Float, CultureInfo.InvariantCulture, out float value) ? value / 255f : 0f;
    }
}
