/*
 * Requests a colour from the EffectColor component of each renderer except particles, and
 * withdraws the request at the end. The component is shared by all such effects on a renderer, so
 * this trigger passes itself as the key and removes only its own request.
 */
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Colours an object for as long as the effect lasts.</summary>
public sealed class EffectColorTrigger : MaterialTrigger
{
    readonly List<EffectColor> myEcList = [];

    public Colour myColor = Colour.White;

    /// <summary>Multiplied with the colour. Values above 1 cover the object's own colours: 2 makes everything white.</summary>
    public float myFactor = 1;
    public ECLayer myLayer;

    /// <summary>In seconds.</summary>
    public float myFadeInTime, myFadeOutTime;

    protected override void WhenStarted()
    {
        if (!EnsureSource(endWithSource: false)) return;
        foreach (var renderer in AllRenderers)
            if (renderer is not Particles) ApplyTo(renderer);
    }

    void ApplyTo(Renderer renderer)
    {
        // A failure on one renderer is logged and doesn't stop the others from being coloured.
        try
        {
            var colours = renderer.Obj.Get<EffectColor>();
            if (colours == null)
            {
                colours = renderer.Obj.Add<EffectColor>();
                colours.Init(renderer);
            }
            // The factor scales alpha too: a component of 0.5 with factor 2 becomes 1.
            colours.SetColor(myColor * new Colour(myFactor, myFactor, myFactor, myFactor), myFadeInTime, myLayer, this);
            myEcList.Add(colours);
        }
        catch (Exception error)
        {
            LogUtils.Error($"{GetType().Name} exception, triggerName: {Obj.Name} , sourceName: {mySource.Name} rend: {renderer}\n{error}");
        }
    }

    public override void OnTriggerEnd()
    {
        // RemoveColor only starts the fade; the component carries it out in its own frames.
        foreach (var colours in myEcList)
            if (colours.IsAlive()) colours.RemoveColor(myFadeOutTime, myLayer, this);
        myEcList.Clear();
    }
}
