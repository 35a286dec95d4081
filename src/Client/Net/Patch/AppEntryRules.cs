using System.Globalization;

namespace RuneClash.Net;

public sealed partial class AppEntry
{
    /// <summary>Some are let in during maintenance.</summary>
    public bool IsWhitePid(string pid) => Array.Exists(maintenance.white_list ?? [], known => known == pid);

    /// <summary>Why nobody can play, and until when.</summary>
    public string GetMaintenanceText(StringTable.enumLanguage language)
    {
        Text? own = Array.Find(
            maintenance.text_list ?? [],
            text => text != null && text.lang.Equals($"{language}", StringComparison.OrdinalIgnoreCase)
        );
        return own == null
            ? StringTable.Get("TITLE_POPUP_CHECK_SERVER_DESC")
            : string.Format(
                CultureInfo.InvariantCulture,
                own.text,
                TimeOf(maintenance.time_start, own.is_utc),
                TimeOf(maintenance.time_end, own.is_utc)
            );
    }

    private string TimeOf(string time, bool isUtc)
    {
        if (!DateTime.TryParse(time, CultureInfo.InvariantCulture, DateTimeStyles.AssumeLocal, out DateTime moment))
            return "(-)";
        return (isUtc ? moment.ToUniversalTime() : moment).ToString(maintenance.time_format, CultureInfo.InvariantCulture);
    }
}
