using Engine;

namespace Client;

/// <summary>
/// Changes the look of the effect's source for as long as the effect lasts. Subclasses choose its renderers and apply a
/// <see cref="ShaderEffect"/> to each.
/// </summary>
public abstract class MaterialTrigger : BaseTrigger
{
    protected readonly List<ShaderEffect> mySEList = [];

    /// <summary>The renderers of a character's body or of a whole weapon; null for other objects.</summary>
    protected List<Renderer>? BodyRenderers
    {
        get
        {
            if (mySourceCharacter == null) return mySource.Get<Weapon>()?.myRenderers;
            // The ring and the dust at the character's feet keep their look.
            return mySourceCharacter.myRenderers.FindAll(static renderer =>
                renderer.IsAlive() && renderer.Obj.FindInParents<MyBody>() != null);
        }
    }

    /// <summary><see cref="BodyRenderers"/>, or all renderers on and below the source if that is null.</summary>
    protected List<Renderer> AllRenderers => BodyRenderers ?? mySource.FindAllInChildren<Renderer>();

    /// <summary>
    /// Returns false if the effect has already ended. If its source is gone, this method ends the effect and also returns false.
    /// </summary>
    /// <param name="endWithSource">Whether the effect will also end when its source is destroyed.</param>
    protected bool EnsureSource(bool endWithSource = true)
    {
        if (!this.IsAlive()) return false;
        if (!mySource.IsAlive())
        {
            EndAndDestroy();
            return false;
        }
        if (endWithSource) TriggerInfo.EndBySource();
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
