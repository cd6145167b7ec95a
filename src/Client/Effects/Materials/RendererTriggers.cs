using Base;
using Engine;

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
        var renderers = BodyRenderers ?? mySource.Get<PickupObject>()?.myRenderers ?? [];
        ApplyEffect(renderers.Where(IsModel), renderer => OutlineObject.Create(renderer, myWidth, myColor));
    }
}

/// <summary>Replaces materials on all renderers of an object.</summary>
public sealed class ChangeMaterialTrigger : MaterialTrigger
{
    public Material[] myMaterial = [];

    /// <summary>For each material, the index of the material that it replaces.</summary>
    public int[] myMatId = [];

    /// <summary>Whether the effect ends others of its kind on the same object.</summary>
    public bool myMutex = true;

    public void OnTriggerStart()
    {
        if (myMutex && TriggerManager.Instance is { } manager)
        {
            var previous = manager.GetObjectMutexTrigger(this) as ChangeMaterialTrigger;
            manager.NotifyStartObjectMutexTrigger(this);
            // The previous effect may still be fading out, but its materials must not cover the new ones.
            previous?.RestoreMaterials();
        }
        ApplyEffect(AllRenderers, renderer => ReplaceMatObject.Create(renderer, myMatId, myMaterial));
    }

    public override void OnTriggerEnd()
    {
        RestoreMaterials();
        if (myMutex) TriggerManager.Instance?.NotifyEndObjectMutexTrigger(this);
    }
}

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
        foreach (var renderer in myRendererList)
            if (renderer.IsAlive()) renderer.CastsShadow = on;
    }
}
