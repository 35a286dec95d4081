using System.Globalization;
using System.Text.RegularExpressions;
using K.NetworkPackets;
using RuneClash.ContentTool.Tables;

namespace RuneClash.ContentTool.Checks;

/// <summary>Where players of a house meet: its arenas, its teams and its guests.</summary>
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
        HashSet<int> places = [];
        HashSet<int> arenas = [.. Enum.GetValues<GAME_TYPE>().Where(static mode => mode != GAME_TYPE.pvp).Select(static mode => (int)mode)];
        foreach (Sheet.Row mode in check.Tables["mode_config"].Rows)
        {
            // game and server look an arena up by either number
            if (!arenas.Contains(mode.Int("MODE_ID")) || mode["MODE_ID"] != mode["EVENT_ID"])
                check.AddCell("mode_config", mode, "MODE_ID", $"must be {string.Join(", ", arenas)}, and the same as EVENT_ID");
            if (!places.Add(mode.Int("DISPOSITION_ORDER")))
                check.AddCell(
                    "mode_config",
                    mode,
                    "DISPOSITION_ORDER",
                    "another arena has this number, and who plays in one would lose his run to the other"
                );
        }
        HashSet<int> groups = [.. check.Tables["ai_info_training"].Rows.Select(static row => row.Int("AI_GROUP_ID"))];
        foreach (
            Sheet.Row easy in check
                .Tables["server_config"]
                .Rows.Where(row => row["KEY"] == "training_easymode_ai_group_id" && !groups.Contains(row.Int("VALUE")))
        )
            check.AddCell(
                "server_config",
                easy,
                "VALUE",
                "ai_info_training has no such AI_GROUP_ID" + Names.Nearest(easy.Int("VALUE"), groups)
            );
    }

    private void CheckTeams()
    {
        HashSet<int> ways = [.. check.Tables["team_mission"].Rows.Select(static row => row.Int("TEAM_MISSION_TIER_TABLE_GROUP_ID"))];
        foreach (Sheet.Row step in check.Tables["team_mission_tier"].Rows.Where(step => !ways.Contains(step.Int("GROUP_ID"))))
            check.AddCell(
                "team_mission_tier",
                step,
                "GROUP_ID",
                "no team_mission has these steps" + Names.Nearest(step.Int("GROUP_ID"), ways)
            );
        // where somebody is at home his machine says with the same two letters; one that was set up without languages knows none
        HashSet<string> regions =
        [
            .. CultureInfo
                .GetCultures(CultureTypes.SpecificCultures)
                .Where(static own => own.Name != "")
                .Select(static own => new RegionInfo(own.Name).TwoLetterISORegionName),
        ];
        foreach (
            Sheet.Row country in check
                .Tables["country"]
                .Rows.Where(country => regions.Count > 0 && !regions.Contains(country["COUNTRY_CODE"]))
        )
            check.AddCell("country", country, "COUNTRY_CODE", "there is no such country: must be two letters, such as CA");
    }

    private void CheckGuests()
    {
        foreach (Sheet.Row guest in check.Tables["house_player"].Rows)
        {
            // a Herald who isn't there has been told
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
