namespace RuneClash.Shared;

/// <summary>
/// The first document that the game loads from the content server, a part of the home server. It says whether there is maintenance, and
/// which content is current.
/// </summary>
public sealed class AppEntry
{
    public Bundle bundle = new();
    public Maintenance maintenance = new();

    public sealed class Bundle
    {
        /// <summary>Version of the current content. Must not be empty.</summary>
        public string version = "";
    }

    public sealed class Maintenance
    {
        public bool is_enable;
        public bool is_prepatch;
        public Text[]? text_list;
        public string time_start = "";
        public string time_end = "";
        public string time_format = "HH:mm";
        public string[]? white_list;
    }

    public sealed class Text
    {
        public string lang = "";
        public string text = "";
        public bool is_utc;
    }
}
