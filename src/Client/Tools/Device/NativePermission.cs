using K.Template;

namespace RuneClash.App;

/// <summary>
/// Requests access to the camera or the location of the device. If several requests run, only the last caller gets the answers.
/// </summary>
public sealed class NativePermission : SingletonHideInstance<NativePermission>
{
    public enum Types
    {
        CAMERA,
        LOCATION,
    }

    public enum Result
    {
        NotNeedVersion = -2,
        Exception,
        Fail,
        Success,
    }

    private Action<Result>? onResult;

    public static bool CheckPermission(Types type) =>
        type switch
        {
            Types.CAMERA => NativePlugin.instance.CheckCameraPermissionGranted(),
            Types.LOCATION => NativePlugin.instance.CheckLocationServicePermissionGranted(),
            _ => false,
        };

    /// <summary>Calls back at once if access was granted before.</summary>
    public void Request(Types type, Action<Result>? onResult)
    {
        if (onResult == null)
        {
            Debug.LogError("[E] Permission : Need result listener");
            return;
        }
        this.onResult = onResult;
        if (CheckPermission(type))
            onResult(Result.Success);
        else if (type == Types.CAMERA)
            NativePlugin.instance.RequestCameraPermission(this);
        else if (type == Types.LOCATION)
            NativePlugin.instance.RequestLocationServicePermission(this);
    }

    public void OnRequestResult(Result result) => onResult?.Invoke(result);
}
