/*
 * Turns off shadow casting for the source's renderers at the start and turns it on at the end,
 * using a list filled once, so renderers added meanwhile are left alone.
 */
using Engine;

namespace Client;

/// <summary>Removes the shadow of an object, for example while it is flattened.</summary>
public sealed class DisableShadowTrigger : MaterialTrigger
{
    readonly List<Renderer> myRendererList = [];

    protected override void WhenStarted()
    {
        if (!EnsureSource(endWithSource: false)) return;
        myRendererList.AddRange(AllRenderers);
        SetShadows(false);
    }

    public override void OnTriggerEnd()
    {
        SetShadows(true);
        myRendererList.Clear();
    }

    void SetShadows(bool on)
    {
        // Renderers can be destroyed while the effect runs.
        foreach (var renderer in myRendererList)
            if (renderer.IsAlive()) renderer.CastsShadow = on;
    }
}
