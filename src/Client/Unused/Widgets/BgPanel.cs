using System.Collections;
using Engine;

namespace Client;

/// <summary>Opens a window, one frame after the object is shown.</summary>
public sealed class BgPanel : Component
{
    [Window(OpensByName = true)] public string myWindowName = "";

    protected override void WhenEnabled() => Run(DelayPopup());

    IEnumerator DelayPopup()
    {
        yield return null;
        PopupInvoker.Open(myWindowName);
    }
}
