using Lumo.App.Data;
using Lumo.App.UI;
using Lumo.App.User;

namespace Lumo;

/// <summary>
/// The base of rows that show a person. It is bound to the person's shared record, so that what changes anywhere shows
/// at once.
/// </summary>
public abstract class PersonRow : ListCell
{
    public RawImageControl profilePicture;
    public RichLabel profileName;

    /// <summary>Opens the person's page.</summary>
    public Button? profileButton;

    public Intimacy intimacyPrefab;

    readonly SingleInstancedDataOnChange<UserDataSingleInstanced> _changed;
    WebTextureLoader _pictures;
    Intimacy? _badge;

    protected PersonRow() => _changed = OnPersonChanged;

    public UserDataSingleInstanced? Person { get; private set; }

    protected bool IsMe => Person?.id == DataManager.Instance.userInfo?.id;

    /// <summary>Override it where the template has another name for it.</summary>
    protected virtual RawImageControl Portrait => profilePicture;

    /// <inheritdoc cref="Portrait"/>
    protected virtual RichLabel NameLabel => profileName;

    protected void Show(UserDataSingleInstanced person, WebTextureLoader pictures)
    {
        Person?.UnsubscribeChangeEvent(_changed);
        (Person, _pictures) = (person, pictures);
        person.SubscribeChangeEvent(_changed);
        OnPersonChanged(person);
    }

    /// <summary>Called for each person that is shown, and again whenever their record changes.</summary>
    protected virtual void OnPersonChanged(UserDataSingleInstanced person)
    {
        NameLabel.Text = person.name ?? "";
        Portrait.Load(_pictures, person.avatar, UIDefaultResources.Instance.defaultProfileHead);
    }

    /// <summary>The badge of the friendship; strangers have none.</summary>
    protected void ShowBadge(int level, Node place)
    {
        if (level > 0 && !_badge)
        {
            _badge = Copy(intimacyPrefab, place);
            _badge.Init();
        }

        if (!_badge) return;
        _badge.Object.Active = level > 0;
        if (level > 0) _badge.SetIntimacy(level);
    }

    protected virtual void OpenProfile()
    {
        if (Person != null) UserCenterPanel.Visit(Person.id);
    }

    protected override void OnCreated()
    {
        if (profileButton) profileButton.Clicked.Add(OpenProfile);
    }

    protected override void OnDestroyed() => Person?.UnsubscribeChangeEvent(_changed);
}
