using Engine;

namespace Client;

/// <summary>
/// Lets the one whom the effect is for look different as long as the effect lasts. Heirs say which of his renderers are meant, and lay a
/// <see cref="ShaderEffect"/> on each.
/// </summary>
public abstract class MaterialTrigger : BaseTrigger
{
    protected readonly List<ShaderEffect> mySEList = [];

    /// <summary>The body of a character, or all of a weapon; none for other things.</summary>
    protected List<Renderer>? BodyRenderers
    {
        get
        {
            if (mySourceCharacter == null) return mySource.Get<Weapon>()?.myRenderers;
            // The ring and the dust at his feet keep their looks.
            return mySourceCharacter.myRenderers.FindAll(static renderer => renderer.IsAlive() && renderer.Obj.FindInParents<MyBody>() != null);
        }
    }

    /// <summary>The same, and for other things all that is on them and below.</summary>
    protected List<Renderer> AllRenderers => BodyRenderers ?? mySource.FindAllInChildren<Renderer>();

    /// <summary>
    /// Ends the effect when its source has gone before it began; else it ends with the source. An effect may have ended before its start,
    /// too.
    /// </summary>
    protected bool EnsureSource(bool endsWithIt = true)
    {
        if (!this.IsAlive()) return false;
        if (!mySource.IsAlive())
        {
            EndAndDestroy();
            return false;
        }
        if (endsWithIt) TriggerInfo.EndBySource();
        return true;
    }

    protected void ApplyEffect(IEnumerable<Renderer> renderers, Func<Renderer, ShaderEffect> create)
    {
        foreach (var renderer in renderers)
            if (renderer.IsAlive()) mySEList.Add(create(renderer));
    }

    public virtual void OnTriggerEnd() => RestoreMaterials();

    protected void RestoreMaterials()
    {
        foreach (var effect in mySEList) ShaderEffect.Destroy(effect);
        mySEList.Clear();
    }

    protected static bool IsModel(Renderer renderer) => renderer is MeshRenderer;
    protected static bool HasNoParticles(Renderer renderer) => renderer.IsAlive() && renderer.Obj.Get<Particles>() == null;
}
