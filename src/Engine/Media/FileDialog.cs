using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>The system's dialog in which the player chooses a file.</summary>
public static unsafe class FileDialog
{
    /// <summary>Opens the system's file dialog. The game continues in the meantime, and a routine can wait for the result.</summary>
    /// <param name="description">The name of the file type, as shown to the player.</param>
    /// <param name="extensions">The file extensions, such as "png;jpg".</param>
    /// <returns>The full path, or null if no file was chosen. The task fails if the system has no such dialog.</returns>
    public static Task<string?> Open(string description, string extensions)
    {
        var answer = new TaskCompletionSource<string?>(TaskCreationOptions.RunContinuationsAsynchronously);
        // The system reads the filter until the dialog is closed, so it must stay in memory. These few bytes are never freed.
        var filter = (SDL_DialogFileFilter*)NativeMemory.AllocZeroed((nuint)sizeof(SDL_DialogFileFilter));
        filter->name = (byte*)Marshal.StringToCoTaskMemUTF8(description);
        filter->pattern = (byte*)Marshal.StringToCoTaskMemUTF8(extensions);
        SDL_ShowOpenFileDialog(&OnFileChosen, GCHandle.ToIntPtr(GCHandle.Alloc(answer)), null, filter, 1, (byte*)null, false);
        return answer.Task;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void OnFileChosen(nint handle, byte** files, int _)
    {
        var holder = GCHandle.FromIntPtr(handle);
        var answer = (TaskCompletionSource<string?>)holder.Target!;
        holder.Free();
        if (files == null) answer.SetException(new NotSupportedException($"The file dialog can't be opened: {SDL_GetError()}"));
        else answer.SetResult(files[0] == null ? null : Marshal.PtrToStringUTF8((nint)files[0]));
    }
}
