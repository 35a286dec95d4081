using K.Template;

namespace Orvick;

/// <summary>The game's side of the publisher's platform.</summary>
public partial class VelmoraSDK : SingletonHideInstance<VelmoraSDK>
{
}
