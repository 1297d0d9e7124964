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

    /// <summary>
    /// However near it is, one sees it behind the hero, not over them: so much of its height away, and clear of its body. To
    /// strike it comes nearer, and on a lane that it has marked it is where it is: there it meets whatever one sees it touch.
    /// </summary>
    private const float ShareOfHeight = 1.05f, Reaching = 0.65f, Apart = 0.2f;

    /// <summary>Who looks across the way sees them apart sooner.</summary>
    private const float Across = 0.5f;

    /// <summary>
    /// It is seen to walk round the hero, never through them: so fast at most, in radians a second, and so soon it has leant in.
    /// </summary>
    private const float Around = 2.5f, Lunge = 9;

    private SoundClip? clip;
    private SoundSource? source;
    private float next;
    private bool isClose;
    private float room;
    private float? side;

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
        var isStriking = GetComponent<CharacterState>() is { mCurSkillStatus: >= SkillStatus.attack1 and <= SkillStatus.skill4 };
        var isCharging = SceneToEscape.instance.Alive() is { IsCharging: true };
        var wanted = isCharging ? 0 : (body.Model.Alive()?.Girth ?? 0) * Object.LocalScale.X + ThirdCamera.HeightOf(Object)
            * (isStriking ? Reaching : ShareOfHeight) * (FirstCamera.instance.Alive() is { IsAcross: true } ? Across : 1) + Apart;
        room = room == 0 ? wanted : room + (wanted - room) * Math.Min(1, Lunge * Time.Delta);
        var way = (Object.Position - hero.Position) with { Y = 0 };
        var far = way.Length();
        var there = far > 0.01f ? MathF.Atan2(way.X, way.Z) : side ?? 0;
        var left = MathF.IEEERemainder(there - (side ?? there), MathF.Tau);
        // Whoever has run past the hero, or stands in them, is still seen where it came from.
        var seen = (side ?? there) + (isCharging ? left : far >= room ? Math.Clamp(left, -Around * Time.Delta, Around * Time.Delta) : 0);
        side = seen;
        var place = new Vector3(MathF.Sin(seen), 0, MathF.Cos(seen)) * Math.Max(far, room);
        body.Aside = far >= room && MathF.Abs(left) < 0.01f ? default : place - way;
    }

    protected override void OnDisabled() => Threaten(false);

    private void Threaten(bool isNear)
    {
        if (isNear != isClose && SceneUIManager.instance.Alive() is { } screen)
            screen.SwitchBloodScreen(isNear);
        isClose = isNear;
    }
}
