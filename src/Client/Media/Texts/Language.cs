namespace VelmoraS;

/// <summary>The numbers that the publisher's SDK uses for languages.</summary>
public enum Language
{
    None,
    Korean,
    Japanese,
    English,
    Thai,
    SimplifiedChinese,
    TraditionalChinese,
    Turkish,
    Arabic,
    French,
    Italian,
    German,
    Spanish,
    Portuguese,
    Indonesian,
    Russian,
    Dutch,
    Vietnamese,
}
