using Base;
using Engine;

namespace Client;

/// <summary>
/// Moves one property of an element from a start value to an end value. Its factor runs from 0 to 1, or back, over its duration; method
/// and curve shape it. A tween works while its component is enabled and switches itself off at the end.
/// </summary>
public abstract class UGUITweener : Component
{
    public enum Method { Linear, EaseIn, EaseOut, EaseInOut, BounceIn, BounceOut }
    public enum Style { Once, Loop, PingPong }

    /// <summary>The tween whose end is being told.</summary>
    public static UGUITweener? current { get; private set; }

    /// <summary>Raised when a tween that plays once begins to count, and when it stops.</summary>
    public static event Action<UGUITweener>? OnTweenStart, OnTweenEnd;

    public Method method;
    public Style style;

    /// <summary>Follows the method. Places and sizes go with it beyond 0 and 1.</summary>
    public Curve animationCurve = CreateLinearCurve();

    /// <summary>Whether the tween goes on while the scaled clock stands still.</summary>
    public bool ignoreTimeScale = true;

    /// <summary>Seconds until the first change.</summary>
    public float delay;

    public float duration = 1;

    /// <summary>Sharpens the methods that ease.</summary>
    public bool steeperCurves;

    /// <summary>Only those of group 0 are taken for new ends.</summary>
    public int tweenGroup;

    /// <summary>Gets a message with the tween at its end.</summary>
    public SceneObject? eventReceiver;
    public string callWhenFinished = "";

    List<Action> onFinished = [];
    List<Action>? runningCallbacks;
    bool started;
    double startTime;
    float factor, lastDuration, factorPerSecond = 1000;

    static Curve CreateLinearCurve() => Curve.Line(0, 0, 1, 1);

    /// <summary>Whether the tween has begun to count its delay and duration.</summary>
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

    /// <summary>The change of the factor in a second; below 0 while the tween runs backwards. A new duration turns it forwards.</summary>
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

    /// <summary>Plays from the present factor on.</summary>
    public void Play(bool forward = true)
    {
        factorPerSecond = forward ? MathF.Abs(amountPerDelta) : -MathF.Abs(amountPerDelta);
        Enabled = true;
        Step();
    }

    public void PlayForward() => Play(true);
    public void PlayReverse() => Play(false);

    /// <summary>Turns the tween round, or starts it.</summary>
    public void Toggle()
    {
        factorPerSecond = factor > 0 ? -amountPerDelta : MathF.Abs(amountPerDelta);
        Enabled = true;
    }

    /// <summary>Goes to where the tween starts in its present direction, and shows it.</summary>
    public void ResetToBeginning() => ResetTo(factorPerSecond < 0 ? 1 : 0);

    public void ResetToStart() => ResetTo(0);
    public void ResetToEnd() => ResetTo(1);

    void ResetTo(float end)
    {
        mStarted = false;
        factor = end;
        Sample(factor, false);
    }

    /// <summary>Takes both ends from the element, unless the tween is at work.</summary>
    public void Reset()
    {
        if (mStarted) return;
        SetStartToCurrentValue();
        SetEndToCurrentValue();
    }

    /// <summary>Plays a tween of a kind anew and once: the object's own, or a new one.</summary>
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

    /// <summary>A tween without a duration shows its end at once.</summary>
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

    // ---- who hears of the end

    /// <summary>Has one callback run at every end, in place of all others.</summary>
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

    // What is set or added meanwhile comes first from then on.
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

    // ---- shaping

    /// <summary>Shows the state of a factor.</summary>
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

    /// <summary>Four arcs, each lower than the one before.</summary>
    static float Bounce(float v) => v switch
    {
        < 0.363636f => 7.5625f * v * v,
        < 0.727272f => 7.5625f * (v - 0.545454f) * (v - 0.545454f) + 0.75f,
        < 0.90909f => 7.5625f * (v - 0.818181f) * (v - 0.818181f) + 0.9375f,
        _ => 7.5625f * (v - 0.9545454f) * (v - 0.9545454f) + 0.984375f,
    };

    // ---- what each kind does

    /// <summary>Applies a shaped factor to the element.</summary>
    protected abstract void OnUpdate(float factor, bool isFinished);

    public virtual void SetStartToCurrentValue() { }
    public virtual void SetEndToCurrentValue() { }
    public virtual void SetCurrentValueToStart() { }
    public virtual void SetCurrentValueToEnd() { }

    /// <summary>Gives its settings to a tween of the same kind. Method, group and callbacks are not among them.</summary>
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
