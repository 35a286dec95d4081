/*
 * Fulfils IAI without making decisions: CanAction is always false and DoAction always null.
 * LoadPolicy and GetDeckColorList don't depend on the match and are not called by those methods.
 */
using System.Collections.Generic;
using System.Text;
using K.NetworkPackets;

namespace K.Logic.AI_ML;

public enum EngineTypes
{
    VANTOR_AIEngine20191023 = 4,
}

/// <summary>A placeholder for an AI engine that is not part of the game. This opponent never plays a card.</summary>
public sealed class VantorAI(string policyPrefix, EngineTypes engineType) : IAI
{
    public readonly EngineTypes engineType = engineType;
    public readonly string policyPrefix = policyPrefix;

    public float temperature { get; private set; } = 0.1f;

    public void Initialize(PlayerList.Player player, PlayerList.Player? otherPlayer) { }

    public bool CanAction(GameMain gameMain) => false;

    public Action? DoAction(Observations observations, AvailableActions availableActions) => null;

    public void SetTemperature(float value) => temperature = value;

    /// <summary>
    /// Builds the path from the prefix and the card id, so prefix "a" and card 7 give
    /// "vantor/a_card_7". An empty text counts as a failure: it is logged and null is returned.
    /// </summary>
    public byte[]? LoadPolicy(int cardId)
    {
        string path = $"vantor/{policyPrefix}_card_{cardId}";
        string text = LogicMain.ResourceLoader.LoadAssetText(path, false);
        if (text.Length != 0)
            return Encoding.UTF8.GetBytes(text);
        LogicMain.DebugLog_.LogErrorFormat("[VANTOR AI] LoadPolicy failed. file={0}", path);
        return null;
    }

    /// <summary>
    /// Splits combined flags into single ones, lowest bit first. It tests 1, 2, 4, 8 and 16, so 5
    /// gives the colors 1 and 4, and 0 gives an empty list.
    /// </summary>
    public static List<enumCardColor> GetDeckColorList(enumCardColor cardColor)
    {
        List<enumCardColor> colors = new(5);
        for (int bit = 1; bit <= 16; bit <<= 1)
        {
            if (((int)cardColor & bit) != 0)
                colors.Add((enumCardColor)bit);
        }
        return colors;
    }
}
