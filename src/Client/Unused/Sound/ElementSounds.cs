using Engine;

namespace Client;

/// <summary>Plays a sound when its element is clicked, even if it isn't a button.</summary>
public sealed class UIPlaySound : ElementSound, INeedsArea, IPointerClick
{
    public void PointerClicked(PointerEvent pointer) => Play();
}

/// <summary>Plays a sound when its element is hidden.</summary>
public sealed class DisableSound : ElementSound
{
    protected override void WhenDisabled() => Play();
}
