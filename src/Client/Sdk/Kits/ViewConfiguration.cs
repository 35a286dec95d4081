/*
 * Keeps the look settings of a page in one ordered dictionary and hands them on as a dictionary or
 * as JSON. The base constructor asks the platform class named by the subclass for default values,
 * and falls back to the colour and switches that the subclass passes in. The properties then read
 * and write that dictionary by key. The subclasses differ in their constructor arguments;
 * ChannelConnectViewConfiguration can also lock the rotation.
 */
using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>
/// Settings for the look of one kind of page of the publisher's platform. They begin with the platform's default values, if it has any.
/// </summary>
public abstract class ViewConfiguration
{
    /// <summary>
    /// Kept in the settings as a number: None is 0, Use is 1 and NotUse is 2. Reordering the
    /// members would change what the platform receives.
    /// </summary>
    public enum ImmersiveMode
    {
        None,
        Use,
        NotUse,
    }

    /// <summary>Which buttons the controller bar of a page has.</summary>
    public sealed record ControllerBarConfiguration(bool UseBack, bool UseForward, bool UseRefresh, bool UseBrowser, bool UseShare)
    {
        /// <summary>
        /// The order must match the record's parameters, because ToDictionary pairs keys and values
        /// by position and From reads them back by index: "useShare" is last here and is uses[4]
        /// there.
        /// </summary>
        private static readonly string[] Keys = ["useBack", "useForward", "useRefresh", "useBrowser", "useShare"];

        public Dictionary<string, object?> ToDictionary() =>
            Keys.Zip([UseBack, UseForward, UseRefresh, UseBrowser, UseShare])
                .ToDictionary(static pair => pair.First, static pair => (object?)pair.Second);

        internal static ControllerBarConfiguration From(IDictionary<string, object?> values)
        {
            bool[] uses = [.. Keys.Select(values.GetBool)];
            return new(uses[0], uses[1], uses[2], uses[3], uses[4]);
        }
    }

    private const string Bar = "controllerBarConfiguration";
    private const string Color = "strokeColor";
    private const string Immersive = "useImmersiveSticky";
    private const string Rotation = "useRotation";
    private const string Progress = "useProgressBar";

    /// <summary>
    /// The constructor adds the settings in this order, and the dictionary keeps it, so it is also
    /// the order in the JSON and in ToString.
    /// </summary>
    private static readonly string[] AllKeys =
    [
        "useTitleBar",
        "useDetailTitleBar",
        Color,
        "useDim",
        "useFloatingBackButton",
        "useControllerBar",
        Bar,
        Rotation,
        Progress,
        "useNotShowToday",
        "useLocalData",
        Immersive,
    ];

    /// <summary>
    /// The type of a value depends on its key: a ControllerBarConfiguration for Bar, a string or
    /// null for Color, a boxed int for Immersive and a bool for the others. The getters cast
    /// without a check, so new code must store the same types. A missing key means that this kind
    /// of page lacks the setting.
    /// </summary>
    private readonly OrderedDictionary<string, object?> values = [];

    /// <param name="color">Colour of the border if the platform has no default values.</param>
    /// <param name="set">
    /// Keys of the settings that are on if the platform has no default values. The progress bar is always on then.
    /// </param>
    /// <param name="lacks">Key of a setting that these pages don't have. Null if they have all.</param>
    private protected ViewConfiguration(string className, string defaults, string color, string[] set, string? lacks = null)
    {
        // Null if the class can't be opened or the answer is not a string.
        string? text = ClassLoader.Outside.Open(className)?.Call(defaults) as string;
        Log.Debug($"[{GetType().Name}] GetDefaultValue : {text}");
        IDictionary<string, object?>? platform = JsonTree.ParseObject(text);
        // The choice is made once for all keys: if the platform has answered with an object, the
        // subclass's colour and switches are not used, not even for a key that the answer leaves
        // out.
        foreach (string key in AllKeys.Where(key => key != lacks))
            values[key] = platform == null ? OwnDefault(key, color, set) : Read(platform, key);
    }

    /// <summary>
    /// Values for a platform without defaults. For a notice page, for example, useDim is in the set
    /// and becomes true, useTitleBar is not and becomes false, and useProgressBar is true without
    /// being listed.
    /// </summary>
    private static object? OwnDefault(string key, string color, string[] set) =>
        key switch
        {
            Bar => new ControllerBarConfiguration(true, true, true, true, true),
            Color => color,
            Immersive => 0,
            _ => key == Progress || set.Contains(key),
        };

    /// <summary>
    /// Converts each value to the type that the getters expect. If the bar is missing or not an
    /// object, its buttons are read from an empty dictionary, so that ControllerBarConfig still has
    /// a value.
    /// </summary>
    private static object? Read(IDictionary<string, object?> platform, string key) =>
        key switch
        {
            Bar => ControllerBarConfiguration.From(
                platform.TryGetValue(Bar, out object? bar) && bar is IDictionary<string, object?> buttons
                    ? buttons
                    : new Dictionary<string, object?>()
            ),
            Color => platform.GetString(Color),
            Immersive => platform.GetInt(Immersive),
            _ => platform.GetBool(key),
        };

    public bool UseTitleBar
    {
        get => Is("useTitleBar");
        set => Set("useTitleBar", value);
    }

    public bool UseDetailTitleBar
    {
        get => Is("useDetailTitleBar");
        set => Set("useDetailTitleBar", value);
    }

    /// <summary>
    /// Reads its key directly, as do ControllerBarConfig and UseImmersiveSticky, so these three
    /// keys must not be passed as the lacking one: the getter would throw.
    /// </summary>
    public string? StrokeColor
    {
        get => (string?)values[Color];
        set => values[Color] = value;
    }

    public bool UseDim
    {
        get => Is("useDim");
        set => Set("useDim", value);
    }

    public bool UseFloatingBackButton
    {
        get => Is("useFloatingBackButton");
        set => Set("useFloatingBackButton", value);
    }

    public bool UseControllerBar
    {
        get => Is("useControllerBar");
        set => Set("useControllerBar", value);
    }

    public ControllerBarConfiguration ControllerBarConfig
    {
        get => (ControllerBarConfiguration)values[Bar]!;
        set => values[Bar] = value;
    }

    /// <summary>
    /// Virtual so that a kind of page can refuse the change. The constructor fills the dictionary
    /// directly and doesn't go through this setter.
    /// </summary>
    public virtual bool UseRotation
    {
        get => Is(Rotation);
        set => Set(Rotation, value);
    }

    public bool UseProgressBar
    {
        get => Is(Progress);
        set => Set(Progress, value);
    }

    public bool UseNotShowToday
    {
        get => Is("useNotShowToday");
        set => Set("useNotShowToday", value);
    }

    public bool UseLocalData
    {
        get => Is("useLocalData");
        set => Set("useLocalData", value);
    }

    /// <summary>
    /// Stored as an int and not as the enum, because the getter unboxes an int and ToDictionary
    /// passes the value on as it is.
    /// </summary>
    public ImmersiveMode UseImmersiveSticky
    {
        get => (ImmersiveMode)(int)values[Immersive]!;
        set => values[Immersive] = (int)value;
    }

    /// <summary>
    /// Builds a new dictionary, so adding or replacing entries in it doesn't change these settings.
    /// The bar becomes a nested dictionary with its own five keys.
    /// </summary>
    public OrderedDictionary<string, object?> ToDictionary() =>
        new(
            values.Select(static pair => new KeyValuePair<string, object?>(
                pair.Key,
                pair.Value is ControllerBarConfiguration bar ? bar.ToDictionary() : pair.Value
            ))
        );

    public string ToJsonString() => Utils.ToJson(ToDictionary());

    /// <summary>
    /// Leaves out the immersive mode, so a log line made from this text doesn't show it;
    /// ToJsonString does.
    /// </summary>
    public override string ToString()
    {
        IEnumerable<string> texts = values.Where(static pair => pair.Key != Immersive).Select(static pair => $"{pair.Key}({pair.Value})");
        return $"[{GetType().Name}] {string.Join(", ", texts)}";
    }

    /// <summary>
    /// False for a setting that this kind of page lacks.
    /// </summary>
    private bool Is(string key) => values.GetValueOrDefault(key) is true;

    /// <summary>
    /// Ignores a setting that this kind of page lacks. Adding it here would send the platform a key
    /// that the constructor left out on purpose.
    /// </summary>
    private void Set(string key, bool value)
    {
        if (values.ContainsKey(key))
            values[key] = value;
    }
}

public sealed class NoticeViewConfiguration()
    : ViewConfiguration(
        "com.velmora.gantry.VLGNoticeGantry",
        "vlg_notice_getDefaultValue",
        "#FFCC00",
        ["useDetailTitleBar", "useDim", "useFloatingBackButton"]
    );

public sealed class PromotionViewConfiguration()
    : ViewConfiguration("com.velmora.gantry.VLGPromotionGantry", "vlg_promotion_getDefaultValue", "#FFCC00", ["useDim"]);

public sealed class CustomerSupportViewConfiguration()
    : ViewConfiguration(
        "com.velmora.gantry.VLGCustomerSupportGantry",
        "vlg_cs_getDefaultValue",
        "#FFCC00",
        ["useTitleBar", "useDetailTitleBar", "useFloatingBackButton"]
    );

/// <summary>
/// Has no detail title bar: UseDetailTitleBar stays false whatever is assigned, and its key is not
/// in the JSON.
/// </summary>
public sealed class CouponViewConfiguration()
    : ViewConfiguration(
        "com.velmora.gantry.VLGCouponGantry",
        "vlg_coupon_getDefaultValue",
        "#FFCC00",
        ["useTitleBar", "useFloatingBackButton"],
        lacks: "useDetailTitleBar"
    );

/// <summary>
/// Has no floating back button: UseFloatingBackButton stays false whatever is assigned, and its key
/// is not in the JSON.
/// </summary>
public sealed class ReviewViewConfiguration()
    : ViewConfiguration(
        "com.velmora.gantry.VLGReviewGantry",
        "vlg_review_getDefaultValue",
        "#FFCC00",
        ["useTitleBar", "useDetailTitleBar"],
        lacks: "useFloatingBackButton"
    );

/// <summary>
/// With the empty set, the progress bar is the only switch that is on if the platform has no
/// defaults. The buttons of the controller bar are configured as on, but the bar itself is off.
/// </summary>
public sealed class GameGuideViewConfiguration()
    : ViewConfiguration("com.velmora.gantry.VLGGameGuideGantry", "vlg_gameGuide_getDefaultValue", "#FFCC00", []);

public sealed class CommonWebViewConfiguration()
    : ViewConfiguration(
        "com.velmora.gantry.VLGCommonWebViewGantry",
        "vlg_commonWebView_getDefaultValue",
        "#FFCC00",
        ["useTitleBar", "useDetailTitleBar"]
    );

public sealed class ForumViewConfiguration()
    : ViewConfiguration("com.velmora.gantry.VLGForumGantry", "vlg_forum_getDefaultValue", "#006DCD", ["useDim", "useFloatingBackButton"]);

/// <summary>The platform decides whether the game can change <see cref="UseRotation"/>.</summary>
public sealed class ChannelConnectViewConfiguration()
    : ViewConfiguration(ClassName, "vlg_channel_connect_getDefaultValue", "#5D5DC8", ["useDim", "useRotation"])
{
    /// <summary>
    /// A constant, because the arguments of the base constructor can't use instance members.
    /// </summary>
    private const string ClassName = "com.velmora.gantry.VLGChannelConnectGantry";

    /// <summary>
    /// Asked once per object. If the class can't be opened or the answer is not true, the game may
    /// change the rotation.
    /// </summary>
    private readonly bool gmc2Rotation = ClassLoader.Outside.Open(ClassName)?.Call("vlg_channel_connect_getGmc2Rotation") is true;

    public override bool UseRotation
    {
        get => base.UseRotation;
        set
        {
            // If the platform has reserved the rotation, an assignment is dropped without an error
            // and the getter keeps returning the default from construction.
            if (!gmc2Rotation)
                base.UseRotation = value;
        }
    }
}
