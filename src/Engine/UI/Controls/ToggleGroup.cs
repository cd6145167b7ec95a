/*
 * Tracks toggles that add and remove themselves as they are enabled and disabled, and turns the
 * others off when one is turned on or joins while on.
 */
namespace Engine;

/// <summary>A group of toggles of which at most one is on.</summary>
public sealed class ToggleGroup : Component
{
    readonly List<Toggle> toggles = [];

    /// <summary>Whether all toggles can be off.</summary>
    public bool MayBeOff;

    public IReadOnlyList<Toggle> Toggles => toggles;
    public IEnumerable<Toggle> SelectedToggles => toggles.Where(toggle => toggle.IsOn);

    internal void Add(Toggle toggle)
    {
        if (toggles.Contains(toggle)) return;
        toggles.Add(toggle);
        if (toggle.IsOn) TurnOthersOff(toggle, notify: true);
    }

    internal void Remove(Toggle toggle) => toggles.Remove(toggle);

    /// <summary>
    /// False for a toggle that isn't listed, so a disabled one can be turned off even if MayBeOff
    /// is false.
    /// </summary>
    internal bool IsOnlyOneOn(Toggle toggle) => toggles.Contains(toggle) && toggles.TrueForAll(other => other == toggle || !other.IsOn);

    internal void TurnOthersOff(Toggle except, bool notify)
    {
        // Loops over a copy because Changed handlers may add or remove toggles.
        foreach (var toggle in toggles.ToArray())
            if (toggle != except && toggle.IsOn)
                if (notify) toggle.IsOn = false;
                else toggle.SetQuietly(false);
    }
}
