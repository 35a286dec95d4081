/*
 * Shows the board for a colour at the player's tier, with the values of its towers. `OnInit` finds
 * the board from tier and colour, then takes the tower level from the player's rank. It calls
 * `ShowTower` once for the main tower and once for the side towers.
 */
namespace RuneClash.Lobby;

public sealed class GUIWindow_PopupMapUI() : PopupShell("ui/popup/PopupMapUI");

/// <summary>The board on which a deck fights, and the towers that stand there at the player's rank.</summary>
public sealed class PopupMapUI : GUIWindowBase
{
    public UILabel? Label_MapName, Label_MapColor;
    public UISprite? Spr_MapColor, Spr_MapImage;

    /// <summary>Health, attack and reach of the main tower, then of those at its sides.</summary>
    public UILabel[] mainInfo = [], subInfo = [];

    public void OnInit(enumCardColor color)
    {
        UserData player = MainSystem.userData;
        MapProperty? map = DB.Instance.FindMapProperty(DB.Instance.FindMapId(player.tierID, color));
        if (map == null)
            return;
        Label_MapName.Say(map.MAP_NAME);
        Label_MapColor.Say("BOARD_OF_COLOR", StringTable.Get($"TXT_CARD_COLOR_{map.MAP_COLOR}"));
        Pictures.ShowColor(Spr_MapColor, map.MAP_COLOR);
        Pictures.Show(Spr_MapImage, map.PREVIEW_ATLAS, map.PREVIEW_IMAGE);
        // A rank without a row counts as tower level 1.
        int level = DB.Instance.FindTierRankProperty(player.rankID)?.GUARDIAN_LEVEL ?? 1;
        ShowTower(mainInfo, map.MAIN_GUARDIAN_CARD_ID, level);
        ShowTower(subInfo, map.SUB_GUARDIAN_CARD_ID, level);
    }

    private static void ShowTower(UILabel[] labels, int tower, int level)
    {
        // The card id and level lead to a unit id, and that to the unit. If no unit is found, or
        // there are fewer than three labels, the old text stays.
        if (labels.Length < 3 || DB.Instance.FindUnitProperty(DB.Instance.FindUpGradeGuardianProperty(tower, level)?.UNIT_ID ?? 0) is not { } unit)
            return;
        labels[0].Write(StringTable.GetNumber("N0", unit.MAX_HP));
        labels[1].Write(StringTable.GetNumber("N0", unit.ATK));
        labels[2].Write(StringTable.GetNumber("N0", DB.Instance.FindSkillProperty(unit.SKILL_ID1)?.RANGE ?? 0));
    }
}
