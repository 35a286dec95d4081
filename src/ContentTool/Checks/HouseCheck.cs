using System.Globalization;
using System.Text.RegularExpressions;
using K.NetworkPackets;
using RuneClash.ContentTool.Tables;

namespace RuneClash.ContentTool.Checks;

/// <summary>Checks the tables of arenas (the special modes), team missions, countries, and the AI players of the home server.</summary>
internal sealed class HouseCheck(ContentCheck check)
{
    public void Run()
    {
        CheckArenas();
        CheckTeams();
        CheckGuests();
    }

    private void CheckArenas()
    {
        HashSet<int> orders = [];
        HashSet<int> arenas = [.. Enum.GetValues<GAME_TYPE>().Where(static mode => mode != GAME_TYPE.pvp).Select(static mode => (int)mode)];
        foreach (Sheet.Row mode in check.Tables["mode_config"].Rows)
        {
            // some code finds an arena by MODE_ID, other code by EVENT_ID
            if (!arenas.Contains(mode.Int("MODE_ID")) || mode["MODE_ID"] != mode["EVENT_ID"])
                check.AddCell("mode_config", mode, "MODE_ID", $"must be {string.Join(", ", arenas)}, and the same as EVENT_ID");
            if (!orders.Add(mode.Int("DISPOSITION_ORDER")))
                check.AddCell(
                    "mode_config",
                    mode,
                    "DISPOSITION_ORDER",
                    "another arena has this number, and the server could not tell their seasons apart"
                );
        }
        HashSet<int> groups = [.. check.Tables["ai_info_training"].Rows.Select(static row => row.Int("AI_GROUP_ID"))];
        foreach (Sheet.Row setting in check.Tables["server_config"].Rows)
            if (setting["KEY"] == "training_easymode_ai_group_id" && !groups.Contains(setting.Int("VALUE")))
                check.AddCell(
                    "server_config",
                    setting,
                    "VALUE",
                    "ai_info_training has no such AI_GROUP_ID" + Names.Nearest(setting.Int("VALUE"), groups)
                );
    }

    private void CheckTeams()
    {
        HashSet<int> usedGroups = [.. check.Tables["team_mission"].Rows.Select(static row => row.Int("TEAM_MISSION_TIER_TABLE_GROUP_ID"))];
        foreach (Sheet.Row step in check.Tables["team_mission_tier"].Rows.Where(step => !usedGroups.Contains(step.Int("GROUP_ID"))))
            check.AddCell(
                "team_mission_tier",
                step,
                "GROUP_ID",
                "no team_mission uses this group of steps" + Names.Nearest(step.Int("GROUP_ID"), usedGroups)
            );
        // The codes of all countries that .NET knows. The client gets the player's country from .NET, so no other code could match it. On a
        // system without language data .NET knows no countries, and the codes are not checked.
        HashSet<string> regions =
        [
            .. CultureInfo
                .GetCultures(CultureTypes.SpecificCultures)
                .Where(static culture => culture.Name != "")
                .Select(static culture => new RegionInfo(culture.Name).TwoLetterISORegionName),
        ];
        foreach (Sheet.Row country in check.Tables["country"].Rows)
            if (regions.Count > 0 && !regions.Contains(country["COUNTRY_CODE"]))
                check.AddCell("country", country, "COUNTRY_CODE", "there is no such country: must be two letters, such as CA");
    }

    private void CheckGuests()
    {
        foreach (Sheet.Row guest in check.Tables["house_player"].Rows)
        {
            // TableCheck has reported Heralds that don't exist
            if (
                check.Tables["card"].Find(guest.Int("HR_ID")) != null
                && check.Tables["card"].Find(guest.Int("HR_SKIN_ID"))?["CARD_BASE_ID"] != guest["HR_ID"]
            )
                check.AddCell("house_player", guest, "HR_SKIN_ID", $"is no costume of Herald {guest["HR_ID"]}");
            if (!Regex.IsMatch(guest["DAYS"], "^[1-7]+$"))
                check.AddCell("house_player", guest, "DAYS", "must be weekdays as digits, such as 67 for Saturday and Sunday");
            if (guest.Int("HOUR_TO") <= guest.Int("HOUR_FROM"))
                check.AddCell("house_player", guest, "HOUR_TO", "must come after HOUR_FROM");
        }
    }
}
