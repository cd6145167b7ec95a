/*
 * Turns an animator's markup into a description of parameters, layers, states and transitions,
 * which AnimatorLayer plays. Names are checked while reading: a transition to an unknown state or
 * a condition on an unknown parameter throws here, so playback can look both up without checks.
 * Parameters are therefore read before layers, and a layer checks its targets after all its states
 * are known. Current parameter values and playing times are kept by Animator and AnimatorLayer,
 * not here.
 */
using System.Globalization;
using Base;

namespace Engine;

public enum ParameterKind { Bool, Int, Float, Trigger }

/// <summary>
/// The state machine of an animator: parameters, and layers of states with the transitions between them. Read from Bundles/Animator.
/// </summary>
public sealed class AnimatorController : IResource<AnimatorController>
{
    static string IResource<AnimatorController>.Folder => "Animator";

    static AnimatorController? IResource<AnimatorController>.Load(string path) =>
        Resources.Files.Find(path) is { } file ? new(Markup.Read(file)) : null;

    internal readonly Dictionary<string, (ParameterKind Kind, float Start)> Parameters = [];
    internal readonly List<Layer> Layers = [];

    AnimatorController(Markup markup)
    {
        // Parameters get a pass of their own, so a layer may stand before them in the markup. If
        // two share a name, the later one replaces the earlier.
        foreach (var element in markup.Children)
            if (Enum.TryParse<ParameterKind>(element.Name, out var kind))
                Parameters[RequireAttribute(element, "name")] = (kind, ParseInitialValue(element));
        foreach (var element in markup.Children)
            if (element.Name == "Layer") Layers.Add(new(element, this));
            else if (!Enum.TryParse<ParameterKind>(element.Name, out _)) throw element.Error($"An animator can't contain {element.Name}.");
        if (Layers.Count == 0) throw markup.Error("An animator needs a layer.");
    }

    /// <summary>
    /// A missing value starts at 0 and "true" at 1. Other text must be a number, so a bool that
    /// starts unset is written as 0 or left out.
    /// </summary>
    static float ParseInitialValue(Markup parameter) =>
        parameter["value"] switch { null => 0, "true" => 1, var text => ParseNumber(parameter, text) };

    static string RequireAttribute(Markup element, string attribute) =>
        element[attribute] ?? throw element.Error($"{element.Name} needs a {attribute}.");

    /// <summary>
    /// The invariant culture makes "0.5" read the same whatever the system's language.
    /// </summary>
    static float ParseNumber(Markup element, string text) =>
        float.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : throw element.Error($"\"{text}\" is not a number.");

    internal sealed class Layer
    {
        public readonly string Name;
        /// <summary>
        /// Limits the layer's clips to these bones. If empty, no mask is used and the clips affect
        /// the whole model.
        /// </summary>
        public readonly string[] Bones;

        /// <summary>
        /// Whether the clips of the layer are added to the layers below instead of replacing them. Property animations always replace them.
        /// </summary>
        public readonly bool IsAdditive;
        /// <summary>
        /// If null, the layer plays nothing, and tries no transitions, until Play or a cross-fade
        /// names a state.
        /// </summary>
        public readonly string? InitialState;
        public readonly Dictionary<string, State> States = [];
        /// <summary>
        /// Tried before the current state's own transitions, and passed over while their target is
        /// already the current state.
        /// </summary>
        public readonly List<StateTransition> TransitionsFromAny = [];

        public Layer(Markup markup, AnimatorController controller)
        {
            Name = markup["name"] ?? "";
            Bones = Values.SplitItems(markup["bones"] ?? "");
            IsAdditive = markup["add"] == "true";
            InitialState = markup["start"];
            foreach (var element in markup.Children)
                switch (element.Name)
                {
                    case "State":
                        var state = new State(element, controller);
                        if (!States.TryAdd(state.Name, state)) throw element.Error($"There are two states named {state.Name}.");
                        break;
                    case "Any":
                        TransitionsFromAny.AddRange(element.Children.Select(transition => new StateTransition(transition, controller)));
                        break;
                    default: throw element.Error($"A layer can't contain {element.Name}.");
                }
            if (InitialState != null && !States.ContainsKey(InitialState))
                throw markup.Error($"The layer starts with {InitialState}, but there is no such state.");
            // Runs after all children are read, so a transition may name a state that stands
            // further down.
            foreach (var transition in States.Values.SelectMany(state => state.Transitions).Concat(TransitionsFromAny))
                if (!States.ContainsKey(transition.TargetState))
                    throw transition.Markup.Error($"There is no state {transition.TargetState}.");
        }
    }

    internal sealed class State
    {
        public readonly Markup Markup;
        public readonly string Name;
        /// <summary>
        /// Names a clip of the model or, if the model has none of that name, a property animation.
        /// Without either, the state has length 0 and counts as finished at once.
        /// </summary>
        public readonly string? Clip;
        public readonly bool Loops;
        public readonly float Speed = 1;
        public readonly string? SpeedParameter;
        public readonly List<StateTransition> Transitions = [];
        public readonly List<StateHook> Hooks = [];

        public State(Markup markup, AnimatorController controller)
        {
            Markup = markup;
            Name = RequireAttribute(markup, "name");
            Clip = markup["clip"];
            Loops = markup["loop"] == "true";
            // A parameter's name wins over a number. "1.5" is a fixed speed unless a parameter has
            // that very name.
            if (markup["speed"] is { } speed)
                if (controller.Parameters.ContainsKey(speed)) SpeedParameter = speed;
                else Speed = ParseNumber(markup, speed);
            // Children other than To are handed to StateHook, so a misspelt To ends up there as
            // well.
            foreach (var element in markup.Children)
                if (element.Name == "To") Transitions.Add(new(element, controller));
                else Hooks.Add(StateHook.Read(element));
        }
    }

    /// <summary>A transition to another state, taken when all its conditions are met.</summary>
    internal sealed class StateTransition
    {
        public readonly Markup Markup;
        public readonly string TargetState;
        public readonly float FadeSeconds;

        /// <summary>
        /// The fraction of the animation that must have played before the transition can start. If negative, it can always start.
        /// </summary>
        public readonly float MinProgress = -1;
        public readonly List<Condition> Conditions = [];

        public StateTransition(Markup markup, AnimatorController controller)
        {
            Markup = markup;
            TargetState = RequireAttribute(markup, "state");
            FadeSeconds = markup["fade"] is { } fade ? ParseNumber(markup, fade) : 0.15f;
            // "end" means 1 and "0.5" halfway. Progress isn't wrapped for looping states, so once
            // reached, the point stays reached in later rounds.
            if (markup["at"] is { } at) MinProgress = at == "end" ? 1 : ParseNumber(markup, at);
            foreach (var condition in Values.SplitItems(markup["when"] ?? ""))
                Conditions.Add(Condition.Parse(condition, markup, controller));
            // Without a condition or a time, the transition would be taken as soon as its state is
            // entered. A negative time counts as none.
            if (MinProgress < 0 && Conditions.Count == 0) throw markup.Error("A transition needs a condition (when) or a time (at).");
        }
    }

    /// <summary>A condition on a parameter, such as "run", "!run", "weapon=3" or "speed>0.5".</summary>
    internal readonly record struct Condition(string Parameter, char Comparison, float Value)
    {
        public static Condition Parse(string text, Markup markup, AnimatorController controller)
        {
            var condition = Parse(text, markup);
            var name = condition.Parameter;
            if (controller.Parameters.ContainsKey(name)) return condition;
            throw markup.Error($"There is no parameter {name}.{Spelling.Hint(name, controller.Parameters.Keys)}");
        }

        static Condition Parse(string text, Markup markup)
        {
            // "!run" is met while run equals 0.
            if (text[0] == '!') return new(text[1..], '=', 0);
            // Searching from the second character leaves at least one for the name. In "weapon=3"
            // the sign is at 5 in the shortened text, and adding 1 gives its index 6 in the whole.
            // No match gives -1 + 1 = 0, so plain "run" means "not 0".
            var operatorIndex = text.AsSpan(1).IndexOfAny("=<>") + 1;
            return operatorIndex == 0 ? new(text, '!', 0)
                : new(text[..operatorIndex].Trim(), text[operatorIndex], ParseNumber(markup, text[(operatorIndex + 1)..]));
        }

        public bool IsMet(float value) => Comparison switch
        {
            '=' => value == Value,
            '!' => value != Value,
            '<' => value < Value,
            _ => value > Value,
        };
    }
}
