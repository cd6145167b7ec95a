using Engine;

namespace Client;

/// <summary>When its element is clicked, whatever it is.</summary>
public sealed class UIPlaySound : ElementSound, INeedsArea, IPointerClick
{
    public void PointerClicked(PointerEvent pointer) => Play();
}

/// <summary>When its element is hidden.</summary>
public sealed class DisableSound : ElementSound
{
    protected override void WhenDisabled() => Play();
}
