/*
 * Holds one trace event as text, with an MD5 hash that is calculated when first needed.
 */
using K.Utils;

namespace K.Logic;

/// <summary>One event of a battle's diagnostic trace.</summary>
public sealed partial class BattleHistory
{
    public enumEvent eventType_;
    public string data_ = "";
    public string commondata_ = "";
    public string hash_ = "";

    public string Hash
    {
        get
        {
            // Later reads return the stored hash, so set commondata_ and data_ before the first
            // one.
            if (hash_.Length == 0)
                hash_ = StringExtension.MakeMD5(commondata_ + ",data:" + data_);
            return hash_;
        }
    }

    public string ToHistoryString() =>
        commondata_.Length == 0 ? "data:" + data_ + ", hash=" + Hash : commondata_ + ",data:" + data_ + ", hash=" + Hash;
}
