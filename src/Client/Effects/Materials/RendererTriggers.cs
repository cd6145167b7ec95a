using Base;
using Engine;

namespace Client;

/// <summary>Takes a character's colours away.</summary>
public sealed class GrayTrigger : MaterialTrigger
{
    protected override void WhenStarted()
    {
        if (!EnsureSource()) return;
        if (mySourceCharacter != null) ApplyEffect(BodyRenderers!, GrayObject.Create);
        else EndAndDestroy();
    }
}

/// <summary>Draws a line round something.</summary>
public sealed class OutlineTrigger : MaterialTrigger
{
    public Colour myColor = new(1, 0, 0);

    /// <summary>In the world.</summary>
    public float myWidth = 0.01f;

    protected override void WhenStarted()
    {
        if (!EnsureSource()) return;
        var renderers = BodyRenderers ?? mySource.Get<PickupObject>()?.myRenderers ?? [];
        ApplyEffect(renderers.Where(IsModel), renderer => OutlineObject.Create(renderer, myWidth, myColor));
    }
}

/// <summary>Puts other materials on all renderers.</summary>
public sealed class ChangeMaterialTrigger : MaterialTrigger
{
    public Material[] myMaterial = [];

    /// <summary>For each material the number of the one that it replaces.</summary>
    public int[] myMatId = [];

    /// <summary>Whether it ends another one on the same object.</summary>
    public bool myMutex = true;

    public void OnTriggerStart()
    {
        if (myMutex && TriggerManager.Instance is { } manager)
        {
            var before = manager.GetObjectMutexTrigger(this) as ChangeMaterialTrigger;
            manager.NotifyStartObjectMutexTrigger(this);
            // It may fade for a while yet, but not over these materials.
            before?.RestoreMaterials();
        }
        ApplyEffect(AllRenderers, renderer => ReplaceMatObject.Create(renderer, myMatId, myMaterial));
    }

    public override void OnTriggerEnd()
    {
        RestoreMaterials();
        if (myMutex) TriggerManager.Instance?.NotifyEndObjectMutexTrigger(this);
    }
}

/// <summary>Takes the shadow away, as something flat has none.</summary>
public sealed class DisableShadowTrigger : MaterialTrigger
{
    readonly List<Renderer> myRendererList = [];

    protected override void WhenStarted()
    {
        if (!EnsureSource(endsWithIt: false)) return;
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
