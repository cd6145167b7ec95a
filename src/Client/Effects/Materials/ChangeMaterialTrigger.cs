using Engine;

namespace Client;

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
