using System.Reflection;
using System.Runtime.CompilerServices;

namespace Client;

/// <summary>
/// Has the game's own code compiled beside the frames. Else the first frames of a match would do it, several hundred methods at once, and the
/// player would wait for them.
/// </summary>
static class CodeAhead
{
    const BindingFlags Own = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static bool hasBegun;

    /// <summary>Begins, once for each run of the program.</summary>
    public static void Prepare()
    {
        if (hasBegun) return;
        hasBegun = true;
        new Thread(Compile) { Name = "Code ahead", IsBackground = true, Priority = ThreadPriority.BelowNormal }.Start();
    }

    static void Compile()
    {
        foreach (var type in typeof(CodeAhead).Assembly.GetTypes())
            if (!type.ContainsGenericParameters && !type.IsSubclassOf(typeof(Delegate)))
                foreach (var method in (MethodBase[])[.. type.GetConstructors(Own), .. type.GetMethods(Own)])
                    if (!method.IsAbstract && !method.ContainsGenericParameters) Compile(method);
    }

    static void Compile(MethodBase method)
    {
        try
        {
            RuntimeHelpers.PrepareMethod(method.MethodHandle);
        }
        catch (Exception)
        {
            // It will be compiled when somebody calls it, and whatever is wrong told then.
        }
    }
}
