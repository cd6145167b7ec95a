/*
 * Plays one layer's state machine: a current state and, during a fade, the next one beside it.
 * Advance moves their times, sends events, ends fades and takes transitions. AnimateFields and
 * BlendInto then mix the result over what the lower layers left in the animator's shared targets
 * and pose, so layers must be applied in order. Hooks hear of a state's entry when its fade
 * begins, but of the old state's end only when the fade is over.
 */
namespace Engine;

/// <summary>The playback of one layer of an animator.</summary>
sealed class AnimatorLayer(Animator animator, AnimatorController.Layer data)
{
    /// <summary>A playing state with its clip or property animation.</summary>
    sealed class PlayingState(AnimatorController.State state, BoundClip? clip, PropertyAnimation? animation)
    {
        public readonly AnimatorController.State State = state;
        public readonly BoundClip? Clip = clip;
        public readonly PropertyAnimation? Animation = animation;
        /// <summary>
        /// A clip takes precedence over a property animation; with neither, the length is 0.
        /// </summary>
        public readonly float Length = clip?.Clip.Length ?? animation?.Length ?? 0;

        /// <summary>Seconds since the state started. After some days, a float would be too coarse to add the length of a frame.</summary>
        public double Time;

        /// <summary>Whether the events at time 0 have been sent.</summary>
        public bool HasSentStartEvents;

        /// <summary>The current time within the animation, in seconds.</summary>
        public float AnimationTime => (float)(State.Loops && Length > 0 ? Time % Length : Math.Min(Time, Length));
        /// <summary>
        /// Isn't wrapped for loops: 3 seconds into a 2-second loop it is 1.5. A state without
        /// length counts as complete, so transitions that wait for its end can start at once.
        /// </summary>
        public float Progress => Length <= 0 ? 1 : (float)(Time / Length);
        public StateInfo Info => new(State.Name, State.Loops, Length, Progress);
    }

    /// <summary>
    /// A next state exists only during a fade, and only beside a current one.
    /// </summary>
    PlayingState? currentState, nextState;
    float fadeDuration, fadeElapsed;
    BoneMask? mask;
    bool hasStarted;

    public AnimatorController.Layer Data => data;
    public StateInfo CurrentState => currentState?.Info ?? default;
    public StateInfo NextState => nextState?.Info ?? default;
    public bool IsFading => nextState != null;

    public void Start()
    {
        if (data.InitialState is { } start) currentState = Play(data.States[start], 0, 0);
        BindModel();
    }

    /// <summary>Switches the playing states to the clips of the current model.</summary>
    public void BindModel()
    {
        mask = data.Bones.Length > 0 ? animator.Model?.File?.Mask(data.Bones) : null;
        currentState = Rebind(currentState);
        nextState = Rebind(nextState);

        PlayingState? Rebind(PlayingState? old)
        {
            if (old == null) return null;
            // Passing the old time as start seconds lets the animation go on where it was, and
            // copying the flag keeps the events at time 0 from being sent twice.
            var rebound = Play(old.State, 0, old.Time);
            rebound.HasSentStartEvents = old.HasSentStartEvents;
            return rebound;
        }
    }

    PlayingState Play(AnimatorController.State state, float startFraction, double startSeconds)
    {
        var clip = state.Clip is { } name ? animator.Model?.FindClip(name) : null;
        var animation = clip == null && state.Clip != null ? Resources.FindOptional<PropertyAnimation>(state.Clip) : null;
        var playing = new PlayingState(state, clip, animation);
        // A fraction of 0.5 in a 4-second animation starts at 2 seconds.
        playing.Time = startFraction * playing.Length + startSeconds;
        return playing;
    }

    public void TransitionTo(AnimatorController.State state, float fadeSeconds, float startFraction, float startSeconds)
    {
        var playing = Play(state, startFraction, startSeconds);
        // A new transition cuts a running fade short: the state that was fading in becomes the
        // current one, from which the new fade starts.
        if (nextState != null) FinishFade();
        if (currentState == null || fadeSeconds <= 0)
        {
            var previous = currentState;
            currentState = playing;
            // An initial state that is replaced before the first Advance was never announced as
            // entered, so its end isn't announced either.
            if (hasStarted) NotifyHooks(previous, isEntering: false);
        }
        else
        {
            nextState = playing;
            (fadeDuration, fadeElapsed) = (fadeSeconds, 0);
        }
        hasStarted = true;
        NotifyHooks(playing, isEntering: true);
    }

    /// <summary>Ends the fade: the next state replaces the current one.</summary>
    void FinishFade()
    {
        // The states are swapped before the hooks run, so a hook that asks the animator already
        // sees the new state and no fade.
        var previous = currentState;
        (currentState, nextState) = (nextState, null);
        NotifyHooks(previous, isEntering: false);
    }

    void NotifyHooks(PlayingState? playing, bool isEntering)
    {
        if (playing == null) return;
        foreach (var hook in playing.State.Hooks)
            try
            {
                if (isEntering) hook.Entered(animator);
                else hook.Left(animator, playing.Info);
            }
            catch (Exception error) { ComponentLifecycle.LogFailure(animator, hook.GetType().Name, error); }
    }

    public void Advance(float seconds)
    {
        if (currentState == null) return;
        if (!hasStarted)
        {
            // The first state's hooks run only now, when everything that was created together with the animator is ready.
            hasStarted = true;
            NotifyHooks(currentState, isEntering: true);
        }
        Move(currentState, seconds);
        if (nextState != null)
        {
            Move(nextState, seconds);
            fadeElapsed += seconds;
            if (fadeElapsed >= fadeDuration) FinishFade();
        }
        // Several transitions can follow each other in one frame. The limit prevents endless cycles.
        for (var steps = 0; steps < 8 && nextState == null; steps++)
            if (!TryTransition()) break;
    }

    void Move(PlayingState playing, float seconds)
    {
        var speed = playing.State.SpeedParameter is { } parameter ? animator.GetParameter(parameter) : playing.State.Speed;
        var previousTime = playing.Time;
        // A negative speed plays backwards and stops at 0.
        playing.Time = Math.Max(previousTime + seconds * speed, 0);
        if (playing.Animation is not { Events.Count: > 0 } animation) return;
        foreach (var timedEvent in animation.Events)
        {
            // For a looping animation, use the event's next occurrence.
            double eventTime = timedEvent.Time;
            // With a 2-second loop, an event at 0.5 and a previous time of 4.8, this gives 4.5.
            // That has passed, so the next line moves it to 6.5.
            if (playing.State.Loops && playing.Length > 0) eventTime += Math.Floor(previousTime / playing.Length) * playing.Length;
            if (eventTime < previousTime && playing.State.Loops) eventTime += playing.Length;
            // Events at time 0 fire on the first update, even if it has zero length, and not again on the next.
            var isAtStart = previousTime == 0 && eventTime == 0;
            // The start of the step is included and its end left to the next step, so an event on
            // the border is sent once. A step that spans several rounds sends each event at most
            // once.
            var shouldSend = isAtStart ? !playing.HasSentStartEvents : eventTime >= previousTime && eventTime < playing.Time;
            if (shouldSend) animator.Obj.Send(timedEvent.Message, timedEvent.Value);
        }
        playing.HasSentStartEvents = true;
    }

    bool TryTransition()
    {
        // Skipping the current state keeps a condition that stays true from restarting it every
        // frame.
        foreach (var transition in data.TransitionsFromAny)
            if (transition.TargetState != currentState!.State.Name && CanTransition(transition)) return StartTransition(transition);
        foreach (var transition in currentState!.State.Transitions)
            if (CanTransition(transition)) return StartTransition(transition);
        return false;
    }

    bool StartTransition(AnimatorController.StateTransition transition)
    {
        // Triggers are reset before the switch, so one that a hook sets while the new state is
        // entered stays set.
        animator.ConsumeTriggers(transition.Conditions);
        TransitionTo(data.States[transition.TargetState], transition.FadeSeconds, 0, 0);
        return true;
    }

    bool CanTransition(AnimatorController.StateTransition transition)
    {
        if (transition.MinProgress >= 0 && currentState!.Progress < transition.MinProgress) return false;
        foreach (var condition in transition.Conditions)
            if (!condition.IsMet(animator.GetParameter(condition.Parameter))) return false;
        return true;
    }

    /// <summary>
    /// Can't divide by zero, because TransitionTo starts a fade only for a duration above 0.
    /// </summary>
    float FadeProgress => nextState == null ? 0 : Math.Clamp(fadeElapsed / fadeDuration, 0, 1);

    /// <summary>Adds this layer's contribution to the fields that its animations change.</summary>
    public void AnimateFields()
    {
        Apply(currentState, 1 - FadeProgress);
        Apply(nextState, FadeProgress);

        void Apply(PlayingState? playing, float weight)
        {
            if (playing?.Animation is not { } animation) return;
            foreach (var track in animation.Tracks)
            {
                var target = animator.GetTarget(track);
                // Both states are measured from the same base, so their shares add up. With base
                // 10, values 20 and 40 and a quarter of the fade done, 10 + 10 * 0.75 + 30 * 0.25
                // = 25. If only the next state animates the field, it moves from 10 to 17.5.
                target.BlendedValue += (track.Curve.Evaluate(playing.AnimationTime) - target.BaseValue) * weight;
            }
        }
    }

    public void BlendInto(Pose pose, Pose scratch, Pose blended, Pose rest)
    {
        if (currentState?.Clip == null && nextState?.Clip == null) return;
        // A replacing layer starts from the pose of the layers below, so a state without a clip
        // fades to or from that pose. An additive layer starts from the rest pose, which Add also
        // receives as its reference.
        blended.Set(data.IsAdditive ? rest : pose);
        currentState?.Clip?.Sample(currentState.AnimationTime, blended);
        if (nextState != null)
        {
            scratch.Set(data.IsAdditive ? rest : pose);
            nextState.Clip?.Sample(nextState.AnimationTime, scratch);
            blended.Blend(scratch, FadeProgress);
        }
        if (data.IsAdditive) pose.Add(blended, rest, mask);
        else pose.Blend(blended, 1, mask);
    }
}
