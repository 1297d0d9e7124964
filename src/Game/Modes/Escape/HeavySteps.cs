using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>One hears something large come, and feels it: the nearer, the more.</summary>
public sealed class HeavySteps : Component
{
    private const string Step = "Sound/Effects/boss-step";
    private const float Stride = 0.42f, Earshot = 14, Felt = 6, Strongest = 0.09f;

    /// <summary>From here on it nearly has the hero.</summary>
    private const float Close = 2.2f;

    /// <summary>However near it is, one sees it behind the hero, not over them: so much of its height away, and clear of its body.</summary>
    private const float ShareOfHeight = 0.8f;

    private SoundClip? clip;
    private SoundSource? source;
    private float next;
    private bool isClose;

    protected override void OnStarted()
    {
        clip = Resources.Exists(Step) ? Resources.Load<SoundClip>(Step) : null;
        source = new SceneObject("Steps", Object).AddComponent<SoundSource>();
        source.Reach = Earshot;
    }

    protected override void OnFrame()
    {
        if (CharacterManager.player is not { } hero)
            return;
        var distance = Vector3.Distance(hero.Position, Object.Position);
        Threaten(distance < Close);
        next -= Time.Delta;
        if (next > 0 || GetComponent<CharacterState>() is not { mCurSkillStatus: SkillStatus.run })
            return;
        next = Stride;
        (source!.Volume, source.Mute) = (GameSetting.soundVolume, GameSetting.isSoundMute);
        source.PlayOnce(clip);
        if (distance < Felt && FirstCamera.instance.Alive() is { IsActiveAndEnabled: true } camera)
            camera.Tremble(Strongest * (1 - distance / Felt));
    }

    protected override void OnLateFrame()
    {
        if (CharacterManager.player is not { } hero || GetComponent<ModelRenderer>() is not { } body)
            return;
        var room = (body.Model.Alive()?.Girth ?? 0) * Object.LocalScale.X + ThirdCamera.HeightOf(Object) * ShareOfHeight;
        var way = (Object.Position - hero.Position) with { Y = 0 };
        var far = way.Length();
        body.Aside = far >= room ? default : far > 0.01f ? way * (room / far - 1) : -Object.Forward * room;
    }

    protected override void OnDisabled() => Threaten(false);

    private void Threaten(bool isNear)
    {
        if (isNear != isClose && SceneUIManager.instance.Alive() is { } screen)
            screen.SwitchBloodScreen(isNear);
        isClose = isNear;
    }
}
