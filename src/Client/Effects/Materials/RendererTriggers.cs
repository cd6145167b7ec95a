/*
 * Starts material effects on the renderers of the trigger's source, and does nothing further when
 * EnsureSource fails.
 */
using Base;

namespace Client;

/// <summary>Shows a character in greyscale.</summary>
public sealed class GrayTrigger : MaterialTrigger
{
    protected override void WhenStarted()
    {
        if (!EnsureSource()) return;
        if (mySourceCharacter != null) ApplyEffect(BodyRenderers!, GrayObject.Create);
        else EndAndDestroy();
    }
}

public sealed class OutlineTrigger : MaterialTrigger
{
    public Colour myColor = new(1, 0, 0);

    /// <summary>In world units.</summary>
    public float myWidth = 0.01f;

    protected override void WhenStarted()
    {
        if (!EnsureSource()) return;
        // Without body renderers, those of a pickup are used; a source with neither gives an empty
        // list, so nothing is outlined.
        var renderers = BodyRenderers ?? mySource.Get<PickupObject>()?.myRenderers ?? [];
        ApplyEffect(renderers.Where(IsModel), renderer => OutlineObject.Create(renderer, myWidth, myColor));
    }
}
