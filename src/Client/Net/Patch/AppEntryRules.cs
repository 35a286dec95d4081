using System.Globalization;

namespace RuneClash.Net;

/// <summary>
/// Evaluates <see cref="AppEntry"/>, the first document that the game gets from the content server. It says whether there is maintenance.
/// </summary>
public static class AppEntryRules
{
    /// <summary>Whether this player can play during maintenance.</summary>
    public static bool IsWhitePid(this AppEntry entry, string pid) =>
        Array.Exists(entry.maintenance.white_list ?? [], known => known == pid);

    /// <summary>
    /// Message about the maintenance in this language. Its start and end replace <c>{0}</c> and <c>{1}</c> in the text. Returns a general
    /// message if the document has no text in this language.
    /// </summary>
    public static string GetMaintenanceText(this AppEntry entry, StringTable.enumLanguage language)
    {
        AppEntry.Maintenance maintenance = entry.maintenance;
        AppEntry.Text? own = Array.Find(
            maintenance.text_list ?? [],
            text => text != null && text.lang.Equals($"{language}", StringComparison.OrdinalIgnoreCase)
        );
        if (own == null)
            return StringTable.Get("TITLE_POPUP_CHECK_SERVER_DESC");
        string start = TimeOf(maintenance, maintenance.time_start, own.is_utc);
        string end = TimeOf(maintenance, maintenance.time_end, own.is_utc);
        return string.Format(CultureInfo.InvariantCulture, own.text, start, end);
    }

    private static string TimeOf(AppEntry.Maintenance maintenance, string time, bool isUtc)
    {
        if (!DateTime.TryParse(time, CultureInfo.InvariantCulture, DateTimeStyles.AssumeLocal, out DateTime moment))
            return "(-)";
        return (isUtc ? moment.ToUniversalTime() : moment).ToString(maintenance.time_format, CultureInfo.InvariantCulture);
    }
}
