using Orvin.Foundation.Common;

namespace Lumo;

/// <summary>Makes the limit of the field beside it count a wide character as one and a narrow one as a half.</summary>
public class InputFieldCharacterLimit : Component
{
    TextInput _inputField;
    int _characterLimit, _usingCharacterLimit;

    /// <summary>The length of the text in full-width units.</summary>
    public int CharacterCount { get; private set; }

    protected override void OnCreated()
    {
        _inputField = Get<TextInput>()!;
        _inputField.LimitFor = LimitFor;
        _inputField.Changed.Add(Recount);
        Recount(_inputField.Text);
    }

    void Recount(string text)
    {
        CharacterCount = Utility.Text.GetLengthInSBC(text);
        _inputField.CharacterLimit = _usingCharacterLimit = LimitFor(text);
    }

    int LimitFor(string text)
    {
        // A limit that was not written here is somebody's new wish.
        if (_inputField.CharacterLimit != _usingCharacterLimit)
        {
            _characterLimit = _usingCharacterLimit = _inputField.CharacterLimit;
        }

        Utility.Text.GetLengthInSBC(text, out var halves);
        return _characterLimit > 0 ? _characterLimit + (halves + 1) / 2 : 0;
    }
}
