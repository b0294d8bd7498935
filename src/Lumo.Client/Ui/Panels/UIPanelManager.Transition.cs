namespace Lumo.App.Panel;

// A transition has two sides and ends when both have. A side whose panel throws while starting its animation, or is
// destroyed, counts as ended, since nobody would report it.
public partial class UIPanelManager
{
    const float animationDuration = 0.3f;

    /// <summary>Keeps the second half of a double click from landing on the new screen.</summary>
    const float InputDelay = 0.2f;

    Transition? _transition;

    /// <summary>Fills the gap that opens between two full screens when they slide in different directions.</summary>
    SceneObject? _ground;

    /// <summary>On the ground: what a screen showed that was switched off before the new one has slid over it.</summary>
    RawImage? _picture;

    /// <summary>For panels that animate themselves: the entrance or the exit has ended.</summary>
    public void PanelFinishedAnimation(BasePanel panel)
    {
        if (currentPanel != null && currentPanel.managedAnimation) HideStage(currentPanel);
        if (panel == null || panel.managedAnimation) return;

        if (_transition is { } transition && panel == transition.Leaving) FinishLeaving(transition);
        else if (_transition is { } running && panel == running.Arriving) FinishArriving(running);
        else if (!PanelChanging && panel == currentPanel) Loop.Guard(panel.OnEnter, panel);
    }

    static void HideStage(BasePanel cover) => StageCovered?.Invoke(cover.disableCharacter);

    static void SetActive(SceneObject? target, bool active)
    {
        if (target != null) target.Active = active;
    }

    static void Slide(BasePanel panel, Vector2 to, Action done, float seconds = animationDuration) =>
        panel.Rect.MoveTo(to, seconds).OnDone(done);

    static void BeforeExit(BasePanel panel) => Loop.Guard(() =>
    {
        panel.OnBeforeExit();
        panel.MandatoryExit();
    }, panel);

    void StartPush(BasePanel panel, BasePanel? covered, bool slide)
    {
        var transition = Begin(panel, covered, pop: false);
        if (covered == null)
        {
            transition.Left = true;
            if (!panel.managedAnimation) LetEnter(transition, panel.StartEnterAnimation);
        }
        else
        {
            if (covered.managedAnimation && !panel.managedAnimation) StageUncovered?.Invoke();
            transition.HidesStage = !covered.managedAnimation && panel.managedAnimation;
            BeforeExit(covered);
            PlayExitAnimation(transition, covered);
        }

        if (!panel.managedAnimation) return;
        Loop.Guard(panel.OnBeforeEnter, panel);
        PlayOpenAnimation(transition, slide);
    }

    void StartPop(BasePanel below, BasePanel closing)
    {
        var transition = Begin(below, closing, pop: true);
        below.Object.Active = true;
        if (below.managedAnimation)
        {
            Loop.Guard(below.OnBeforeEnter, below);
            PlayResumeAnimation(transition, closing);
        }
        else
        {
            StageUncovered?.Invoke();
        }

        BeforeExit(closing);
        PlayCloseAnimation(transition, closing);
    }

    Transition Begin(BasePanel arriving, BasePanel? leaving, bool pop)
    {
        _panelRaycaster.Enabled = false;
        Ui.Select(null);
        Ui.DropClicks();
        Clock.TargetFps = GraphicSettingsManager.Instance.maxFramerate;
        SetActive(_ground, arriving.FillsScreen && leaving != null && leaving.FillsScreen);
        if (leaving != null)
        {
            lastPanel = leaving;
            SetActive(_alertMessageBox.OrNull()?.Object, false);
            UIDialogManager.Instance.HideNetErrorRetryDialog();
        }
        _transition = new Transition(arriving, leaving, pop);
        WatchForDestroyed(_transition).Forget();
        return _transition;
    }

    async Task WatchForDestroyed(Transition transition)
    {
        while (_transition == transition)
        {
            await Wait.Frame();
            if (transition.Leaving == null) FinishLeaving(transition);
            if (transition.Arriving == null) FinishArriving(transition);
        }
    }

    Vector2 Outside(AnimationType type) => type switch
    {
        AnimationType.PushFromSide => new Vector2(panelRoot.Area.Width, 0),
        AnimationType.PushFromBottom => new Vector2(0, -panelRoot.Area.Height),
        _ => Vector2.Zero
    };

    void PlayOpenAnimation(Transition transition, bool slide)
    {
        var panel = transition.Arriving;
        slide &= panel.animationType != AnimationType.None;
        panel.Object.Active = true;
        panel.Rect.AnchoredPosition = slide ? Outside(panel.animationType) : Vector2.Zero;
        Slide(panel, Vector2.Zero, () => FinishArriving(transition), slide ? animationDuration : 0);
    }

    void PlayResumeAnimation(Transition transition, BasePanel closing)
    {
        var panel = transition.Arriving;
        if (SlidesUnder(panel, closing))
        {
            Slide(panel, Vector2.Zero, () => FinishArriving(transition));
            return;
        }

        // It may have made way for a panel that has been removed since.
        panel.Rect.AnchoredPosition = Vector2.Zero;
        FinishArriving(transition);
    }

    void PlayExitAnimation(Transition transition, BasePanel panel)
    {
        if (!panel.managedAnimation)
        {
            LetExit(transition, panel);
        }
        else if (!transition.Arriving.managedAnimation && transition.Arriving.FillsScreen)
        {
            // It begins to slide only now, over the picture of this one.
            FinishLeaving(transition);
        }
        else if (SlidesUnder(panel, transition.Arriving))
        {
            var outside = Outside(panel.animationType);
            var share = transition.Arriving.managedAnimation ? -0.5f : -1;
            Slide(panel, outside with { X = outside.X * share }, () => FinishLeaving(transition));
        }
        else
        {
            FinishLeaving(transition);
        }
    }

    void PlayCloseAnimation(Transition transition, BasePanel panel)
    {
        if (!panel.managedAnimation)
        {
            LetExit(transition, panel);
            return;
        }

        panel.Object.Active = true;
        var seconds = panel.animationType == AnimationType.None ? 0 : animationDuration;
        Slide(panel, Outside(panel.animationType), () => FinishLeaving(transition), seconds);
    }

    /// <summary>Whether a managed panel moves when the other one covers or uncovers it.</summary>
    static bool SlidesUnder(BasePanel panel, BasePanel above) =>
        panel.animationType == AnimationType.PushFromSide
        || (panel.animationType == AnimationType.PushFromBottom && !above.managedAnimation);

    void LetEnter(Transition transition, Action start)
    {
        if (Loop.Guard(start, transition.Arriving)) return;
        transition.Arriving.Node.LocalPosition = Vector3.Zero;
        FinishArriving(transition);
    }

    void LetExit(Transition transition, BasePanel panel)
    {
        if (!Loop.Guard(panel.StartExitAnimation, panel) && !transition.Left) PanelFinishedAnimation(panel);
    }

    void FinishArriving(Transition transition)
    {
        if (transition.Arrived) return;
        transition.Arrived = true;
        if (transition.Arriving != null) Loop.Guard(transition.Arriving.OnEnter, transition.Arriving);
        CheckAnimationFinished(transition);
    }

    void FinishLeaving(Transition transition)
    {
        if (transition.Left) return;
        transition.Left = true;
        var (leaving, arriving) = (transition.Leaving, transition.Arriving);
        if (leaving != null)
        {
            if (!transition.Pop && !transition.Arrived) LeavePictureOf(leaving);
            Loop.Guard(leaving.OnExit, leaving);
            leaving.Object.Active = false;
        }

        if (arriving != null && !arriving.managedAnimation)
        {
            LetEnter(transition, () =>
            {
                arriving.OnBeforeEnter();
                arriving.StartEnterAnimation();
            });
        }
        CheckAnimationFinished(transition);
    }

    void LeavePictureOf(BasePanel covered)
    {
        if (_picture == null || !_ground!.Active || covered.Rect.AnchoredPosition != Vector2.Zero) return;
        _picture.Texture = panelRoot.Get<Canvas>()!.Capture();
    }

    void ClearPicture()
    {
        if (_picture == null || _picture.Texture is not RenderTexture shown) return;
        _picture.Texture = null;
        shown.Release();
    }

    void CheckAnimationFinished(Transition transition)
    {
        if (_transition != transition || !transition.Arrived || !transition.Left) return;
        (_transition, PanelChanging) = (null, false);

        SetActive(_ground, false);
        ClearPicture();
        if (transition.HidesStage && transition.Arriving != null) HideStage(transition.Arriving);
        Ui.Select(null);
        if (App.MainCameraObject.OrNull()?.Active == true)
            Clock.TargetFps = GraphicSettingsManager.Instance.renderingFrameRate;
        Tween.Call(InputDelay, () => InputEnabled = true);

        // Last, because a panel may start the next transition as it unloads.
        if (transition.Pop)
        {
            Unload(transition.Leaving!);
            Assets.ReleaseUnused().Forget();
        }
        if (transition.Arriving == null && !PanelChanging) ReturnToTop();
    }

    /// <summary>
    /// The arriving panel was destroyed on its way: the one below comes back, or the screen would stay empty.
    /// </summary>
    void ReturnToTop()
    {
        ForgetDestroyed();
        if (currentPanel == null) return;
        PanelChanging = true;
        currentPanel.Object.Active = true;
        if (!currentPanel.managedAnimation)
        {
            StageUncovered?.Invoke();
            Loop.Guard(currentPanel.OnBeforeEnter, currentPanel);
        }
        StartPush(currentPanel, covered: null, slide: false);
    }

    sealed class Transition(BasePanel arriving, BasePanel? leaving, bool pop)
    {
        public readonly BasePanel Arriving = arriving;
        public readonly BasePanel? Leaving = leaving;
        public readonly bool Pop = pop;
        public bool Arrived, Left, HidesStage;
    }
}
