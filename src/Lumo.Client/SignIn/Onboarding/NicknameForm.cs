using Lumo.App.Tool;

namespace Lumo.App.Panel;

/// <summary>A field for a nickname and its button, with the checks that a name has to pass.</summary>
/// <param name="input">The field.</param>
/// <param name="next">Usable while the field holds something.</param>
/// <param name="emptyKey">Said of a name that is only blanks.</param>
/// <param name="signsKey">Said of a name with a forbidden character.</param>
sealed class NicknameForm(TextInput input, Button next, string emptyKey, string signsKey)
{
    bool _checking;

    /// <summary>Empties the field; the button and the enter key run <paramref name="submit"/>.</summary>
    public void Bind(Func<Task> submit)
    {
        (input.Text, next.Interactable) = ("", false);
        input.Changed.Add(text => next.Interactable = text != "");
        input.Selected.Add(text => input.Caret = text.Length);
        input.Submitted.Add(_ => submit().Forget());
        next.Clicked.Add(() => submit().Forget());
    }

    /// <summary>The name without its blanks if it can be had; else none, and the user has been told why.</summary>
    public async Task<string?> Check()
    {
        if (_checking) return null;
        var name = input.Text = input.Text.Replace("\n", "").Replace("\t", "").Replace(" ", "");
        _checking = true;
        try
        {
            if (await UIDialogManager.Instance.WhileLoading(Objection(name)) is not var (text, seconds)) return name;
            UIDialogManager.Instance.Toast(text, seconds);
            return null;
        }
        finally
        {
            _checking = false;
        }
    }

    async Task<(string? Text, float Seconds)?> Objection(string name)
    {
        if (name == "") return (Locale.GetText(emptyKey), 2);
        if (!FoundUserTool.Instance.ContentIsStandard(name)) return (Locale.GetText(signsKey), 2);

        var decent = await HttpManager.Instance.GreenTextStatus(name);
        if (decent is not { Ok: true, data: true }) return (decent.error, 2);

        var free = await HttpManager.Instance.CheckNameHad(name);
        return free is { Ok: true, data: true } ? null : (free.error, 3);
    }
}
