using Base;
using Engine;

namespace Client;

/// <summary>
/// Base class for tweens, which change a property of an element from a start value to an end value. The factor runs from 0 to 1, or back,
/// and is shaped by the easing method and the curve. A tween runs while its component is enabled, and disables itself at the end.
/// </summary>
public abstract class UGUITweener : Component
{
    public enum Method { Linear, EaseIn, EaseOut, EaseInOut, BounceIn, BounceOut }
    public enum Style { Once, Loop, PingPong }

    /// <summary>The finished tween whose callbacks are running, or null.</summary>
    public static UGUITweener? current { get; private set; }

    /// <summary>Only raised for tweens with <see cref="Style.Once"/>.</summary>
    public static event Action<UGUITweener>? OnTweenStart, OnTweenEnd;

    public Method method;
    public Style style;

    /// <summary>Applied after the easing method. Positions and scales overshoot if the curve leaves the range from 0 to 1.</summary>
    public Curve animationCurve = CreateLinearCurve();

    /// <summary>Whether the tween uses unscaled time, so that it continues while scaled time stands still.</summary>
    public bool ignoreTimeScale = true;

    /// <summary>Time before the first change, in seconds.</summary>
    public float delay;

    public float duration = 1;

    /// <summary>Makes easing in and out steeper.</summary>
    public bool steeperCurves;

    /// <summary><see cref="Begin{T}"/> only reuses tweens of group 0.</summary>
    public int tweenGroup;

    /// <summary>Object that receives the message <see cref="callWhenFinished"/> at the end, with the tween as its argument.</summary>
    public SceneObject? eventReceiver;
    public string callWhenFinished = "";

    List<Action> onFinished = [];
    List<Action>? runningCallbacks;
    bool started;
    double startTime;
    float factor, lastDuration, factorPerSecond = 1000;

    static Curve CreateLinearCurve() => Curve.Line(0, 0, 1, 1);

    /// <summary>Whether the tween is running or waiting for its delay to pass.</summary>
    public bool mStarted
    {
        get => started;
        set
        {
            if (started == value) return;
            started = value;
            if (style == Style.Once) (value ? OnTweenStart : OnTweenEnd)?.Invoke(this);
        }
    }

    /// <summary>
    /// Change of the factor per second, negative while the tween runs backwards. A new duration makes it run forwards again.
    /// </summary>
    public float amountPerDelta
    {
        get
        {
            if (lastDuration != duration)
            {
                lastDuration = duration;
                factorPerSecond = duration > 0 ? 1 / duration : 1000;
            }
            return factorPerSecond;
        }
    }

    public float tweenFactor { get => factor; set => factor = Math.Clamp(value, 0, 1); }
    public int direction => factorPerSecond < 0 ? -1 : 1;

    // ---- playing

    /// <summary>Plays the tween from its current factor.</summary>
    public void Play(bool forward = true)
    {
        factorPerSecond = forward ? MathF.Abs(amountPerDelta) : -MathF.Abs(amountPerDelta);
        Enabled = true;
        Step();
    }

    public void PlayForward() => Play(true);
    public void PlayReverse() => Play(false);

    /// <summary>Reverses the tween, or starts it forwards if it is at its start.</summary>
    public void Toggle()
    {
        factorPerSecond = factor > 0 ? -amountPerDelta : MathF.Abs(amountPerDelta);
        Enabled = true;
    }

    /// <summary>Resets the tween to where it starts in its current direction.</summary>
    public void ResetToBeginning() => ResetTo(factorPerSecond < 0 ? 1 : 0);

    public void ResetToStart() => ResetTo(0);
    public void ResetToEnd() => ResetTo(1);

    void ResetTo(float end)
    {
        mStarted = false;
        factor = end;
        Sample(factor, false);
    }

    /// <summary>Sets both the start and the end value to the element's current value, unless the tween is running.</summary>
    public void Reset()
    {
        if (mStarted) return;
        SetStartToCurrentValue();
        SetEndToCurrentValue();
    }

    /// <summary>Restarts the object's tween of the given type, or adds one, and plays it once.</summary>
    public static T Begin<T>(SceneObject go, float duration) where T : UGUITweener, new()
    {
        var tween = go.GetAll<T>().FirstOrDefault(static t => t.IsAlive() && t.tweenGroup == 0) ?? go.Add<T>();
        tween.mStarted = false;
        tween.duration = duration;
        tween.factor = 0;
        tween.factorPerSecond = MathF.Abs(tween.amountPerDelta);
        tween.style = Style.Once;
        tween.animationCurve = CreateLinearCurve();
        (tween.eventReceiver, tween.callWhenFinished) = (null, "");
        tween.Enabled = true;
        tween.FinishIfInstant();
        return tween;
    }

    /// <summary>Shows the end value immediately if the tween has no duration.</summary>
    protected void FinishIfInstant()
    {
        if (duration > 0) return;
        Sample(1, true);
        Enabled = false;
    }

    protected override void WhenStarted() => Step();
    protected override void EachFrame() => Step();
    protected override void WhenDisabled() => mStarted = false;

    void Step()
    {
        var (now, passed) = ignoreTimeScale ? (Time.UnscaledSeconds, Time.UnscaledDelta) : (Time.Seconds, Time.Delta);
        if (!mStarted)
        {
            mStarted = true;
            startTime = now + delay;
        }
        if (now < startTime) return;
        factor += amountPerDelta * passed;

        switch (style)
        {
            case Style.Loop when factor > 1: factor -= MathF.Floor(factor); break;
            case Style.PingPong when factor > 1:
                factor = 1 - (factor - MathF.Floor(factor));
                factorPerSecond = -factorPerSecond;
                break;
            case Style.PingPong when factor < 0:
                factor = -factor - MathF.Floor(-factor);
                factorPerSecond = -factorPerSecond;
                break;
            case Style.Once when duration == 0 || factor is > 1 or < 0: Finish(); return;
        }
        Sample(factor, false);
    }

    void Finish()
    {
        factor = Math.Clamp(factor, 0, 1);
        Sample(factor, true);
        var isAtEnd = factor == 1 && factorPerSecond > 0;
        var isBackAtStart = factor == 0 && factorPerSecond < 0;
        if (duration == 0 || isAtEnd || isBackAtStart) Enabled = false;
        current = this;
        try
        {
            InvokeFinished();
            if (eventReceiver.IsAlive() && !string.IsNullOrEmpty(callWhenFinished)) eventReceiver.Send(callWhenFinished, this);
        }
        finally { current = null; }
    }

    // ---- callbacks at the end

    /// <summary>Replaces all callbacks that run whenever the tween finishes.</summary>
    public void SetOnFinished(Action callback) => onFinished = [callback];

    public void AddOnFinished(Action callback)
    {
        if (!onFinished.Contains(callback)) onFinished.Add(callback);
    }

    public void RemoveOnFinished(Action callback)
    {
        onFinished.Remove(callback);
        runningCallbacks?.Remove(callback);
    }

    // Callbacks that are registered during the call come first from then on. The existing ones are kept, even by SetOnFinished.
    void InvokeFinished()
    {
        (runningCallbacks, onFinished) = (onFinished, []);
        try
        {
            foreach (var callback in runningCallbacks.ToArray()) callback();
        }
        finally
        {
            foreach (var callback in runningCallbacks) AddOnFinished(callback);
            runningCallbacks = null;
        }
    }

    // ---- easing

    /// <summary>Eases a factor and applies it to the element.</summary>
    public void Sample(float at, bool isFinished)
    {
        var v = Ease(Math.Clamp(at, 0, 1));
        OnUpdate(animationCurve?.Evaluate(v) ?? v, isFinished);
    }

    float Ease(float v)
    {
        switch (method)
        {
            case Method.EaseIn:
                v = 1 - MathF.Sin(MathF.PI / 2 * (1 - v));
                return steeperCurves ? v * v : v;
            case Method.EaseOut:
                v = MathF.Sin(MathF.PI / 2 * v);
                return steeperCurves ? 1 - (1 - v) * (1 - v) : v;
            case Method.EaseInOut:
                v -= MathF.Sin(MathF.Tau * v) / MathF.Tau;
                if (!steeperCurves) return v;
                var x = 2 * v - 1;
                var rest = 1 - MathF.Abs(x);
                return (x < 0 ? -1 : 1) * (1 - rest * rest) * 0.5f + 0.5f;
            case Method.BounceIn: return Bounce(v);
            case Method.BounceOut: return 1 - Bounce(1 - v);
            default: return v;
        }
    }

    /// <summary>Four arcs, each flatter than the one before.</summary>
    static float Bounce(float v) => v switch
    {
        < 0.363636f => 7.5625f * v * v,
        < 0.727272f => 7.5625f * (v - 0.545454f) * (v - 0.545454f) + 0.75f,
        < 0.90909f => 7.5625f * (v - 0.818181f) * (v - 0.818181f) + 0.9375f,
        _ => 7.5625f * (v - 0.9545454f) * (v - 0.9545454f) + 0.984375f,
    };

    // ---- overridden by each type of tween

    /// <summary>Applies an eased factor to the element.</summary>
    protected abstract void OnUpdate(float factor, bool isFinished);

    public virtual void SetStartToCurrentValue() { }
    public virtual void SetEndToCurrentValue() { }
    public virtual void SetCurrentValueToStart() { }
    public virtual void SetCurrentValueToEnd() { }

    /// <summary>Copies the settings to a tween of the same type, except for the easing method, the group and the callbacks.</summary>
    public virtual void CopyTo(UGUITweener target)
    {
        target.Enabled = Enabled;
        target.delay = delay;
        target.duration = duration;
        target.animationCurve = animationCurve;
        target.ignoreTimeScale = ignoreTimeScale;
        target.style = style;
    }
}
