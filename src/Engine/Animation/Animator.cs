namespace Engine;

public enum AnimatorCulling { Always, SkipUnseen }

/// <summary>A state that an animator layer is playing.</summary>
public readonly record struct StateInfo(string Name, bool Loops, float Length, float NormalizedTime);

/// <summary>
/// A component that plays the animations of its controller: clips on a model, and property animations on the fields that they name.
/// Animators run after all updates and before the late updates.
/// </summary>
public sealed class Animator : Component
{
    readonly Dictionary<string, float> parameters = [];
    readonly List<AnimatorLayer> layers = [];
    readonly Dictionary<(string, string), AnimationTarget> targets = [];
    AnimatorController? controller, preparedController;
    Pose? pose, scratchPose, blendedPose;
    ModelData? boundModel;
    bool hasPosed;

    [Setting]
    public AnimatorController? Controller
    {
        get => controller;
        set
        {
            if (controller == value) return;
            controller = value;
            if ((State & ComponentState.Created) != 0) Prepare();
        }
    }

    public float Speed = 1;
    public AnimatorCulling Culling;

    /// <summary>
    /// Whether to use unscaled time, as interface animations do, so that animations continue while scaled time stands still.
    /// </summary>
    public bool Unscaled;

    /// <summary>The model to animate. If null, the first one on this object or its descendants is used.</summary>
    public Model? Model;

    // ---- parameters

    public IEnumerable<(string Name, ParameterKind Kind, float Value)> Parameters =>
        EnsureReady() ? preparedController!.Parameters.Select(p => (p.Key, p.Value.Kind, parameters[p.Key])) : [];

    public bool GetBool(string name) => Get(name) != 0;
    public int GetInt(string name) => (int)Get(name);
    public float GetFloat(string name) => Get(name);
    public void SetBool(string name, bool value) => Set(name, value ? 1 : 0);
    public void SetInt(string name, int value) => Set(name, value);
    public void SetFloat(string name, float value) => Set(name, value);

    /// <summary>Sets a trigger. It stays set until a transition uses it.</summary>
    public void SetTrigger(string name) => Set(name, 1);

    float Get(string name) => EnsureReady() ? parameters.GetValueOrDefault(name) : 0;

    // Ignore parameters that the controller doesn't have, because simple models have simple animators.
    void Set(string name, float value)
    {
        if (EnsureReady() && parameters.ContainsKey(name)) parameters[name] = value;
    }

    internal float GetParameter(string name) => parameters[name];

    internal void ConsumeTriggers(List<AnimatorController.Condition> conditions)
    {
        foreach (var condition in conditions)
            if (preparedController!.Parameters[condition.Parameter].Kind == ParameterKind.Trigger) parameters[condition.Parameter] = 0;
    }

    // ---- states

    public int LayerCount => EnsureReady() ? layers.Count : 0;
    public bool HasState(string name, int layer = 0) => GetLayer(layer)?.Data.States.ContainsKey(name) == true;
    public StateInfo GetCurrentState(int layer = 0) => GetLayer(layer)?.CurrentState ?? default;

    /// <summary>The state that the layer is fading to; its name is null if the layer isn't fading.</summary>
    public StateInfo GetNextState(int layer = 0) => GetLayer(layer)?.NextState ?? default;
    public bool IsFading(int layer = 0) => GetLayer(layer)?.IsFading == true;

    /// <summary>Switches to a state immediately, starting at a fraction of its animation.</summary>
    public void Play(string state, int layer = 0, float normalizedTime = 0) => TransitionTo(state, layer, 0, normalizedTime, 0);

    /// <summary>Fades to a state within the given seconds, starting its animation at <paramref name="startSeconds"/>.</summary>
    public void CrossFade(string state, float seconds, int layer = 0, float startSeconds = 0) =>
        TransitionTo(state, layer, seconds, 0, startSeconds);

    /// <summary>Fades to a state within a fraction of the current animation's length.</summary>
    public void CrossFadeNormalized(string state, float fraction, int layer = 0, float normalizedTime = 0) =>
        TransitionTo(state, layer, fraction * GetCurrentState(layer).Length, normalizedTime, 0);

    void TransitionTo(string state, int layer, float fadeSeconds, float normalizedTime, float startSeconds)
    {
        if (GetLayer(layer) is not { } found) return;
        if (found.Data.States.TryGetValue(state, out var target)) found.TransitionTo(target, fadeSeconds, normalizedTime, startSeconds);
    }

    AnimatorLayer? GetLayer(int index) => EnsureReady() && index >= 0 && index < layers.Count ? layers[index] : null;

    // ---- playback

    protected internal override void WhenCreated() => EnsureReady();

    internal override void Animate() => Evaluate((Unscaled ? Time.UnscaledDelta : Time.Delta) * Speed);

    /// <summary>
    /// Advances the animation by the given seconds and applies the result immediately, unless <see cref="Culling"/> skips a model that no
    /// camera sees. 0 always applies the current state.
    /// </summary>
    public void Evaluate(float seconds)
    {
        if (!EnsureReady()) return;
        foreach (var layer in layers) layer.Advance(seconds);
        // Always apply the first pose. No model counts as visible before its first frame, so it would be skipped.
        var maySkip = Culling == AnimatorCulling.SkipUnseen && hasPosed && seconds > 0;
        if (maySkip && Model != null && !IsModelVisible()) return;
        hasPosed = true;

        foreach (var target in targets.Values) target.BlendedValue = target.RestValue;
        pose?.Set(Model!.File!.RestPose);
        foreach (var layer in layers)
        {
            foreach (var target in targets.Values) target.BaseValue = target.BlendedValue;
            layer.AnimateFields();
            if (pose != null) layer.BlendInto(pose, scratchPose!, blendedPose!, Model!.File!.RestPose);
        }
        foreach (var target in targets.Values) target.Write(target.BlendedValue);
        if (pose != null) Model!.Apply(pose);
    }

    bool IsModelVisible()
    {
        foreach (var node in Model!.Nodes)
            if (node.Get<Renderer>() is { IsVisible: true }) return true;
        return false;
    }

    bool EnsureReady()
    {
        if (preparedController != controller) Prepare();
        // If the model shows another file now, its bones have other indices, so bind the layers again.
        if (preparedController != null && boundModel != Model?.File)
        {
            BindModel();
            foreach (var layer in layers) layer.BindModel();
        }
        return preparedController != null;
    }

    void BindModel()
    {
        boundModel = Model?.File;
        hasPosed = false;
        // Without clips, don't apply a pose. It would undo property animations that move the nodes.
        var hasClips = boundModel?.Clips.Count > 0 || Model?.Clips != null;
        (pose, scratchPose, blendedPose) = (NewPose(), NewPose(), NewPose());

        Pose? NewPose() => boundModel != null && hasClips ? new(boundModel.Nodes.Count) : null;
    }

    void Prepare()
    {
        preparedController = controller;
        layers.Clear();
        parameters.Clear();
        if (controller == null) return;
        if (!Model.IsAlive()) Model = Obj.FindInChildren<Model>(includeInactive: true);
        foreach (var (name, (_, start)) in controller.Parameters) parameters[name] = start;
        BindModel();
        foreach (var layer in controller.Layers) layers.Add(new(this, layer));
        foreach (var layer in layers) layer.Start();
    }

    /// <summary>Returns the field that a track animates. If it doesn't exist, logs an error once and returns a placeholder.</summary>
    internal AnimationTarget GetTarget(in PropertyAnimation.Track track)
    {
        var key = (track.Target, track.Field);
        if (targets.TryGetValue(key, out var known)) return known;
        try { return targets[key] = AnimationTarget.Find(Obj, track); }
        catch (TemplateException problem)
        {
            Loop.Log.Error(problem.Message);
            return targets[key] = AnimationTarget.None;
        }
    }
}
