using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Whoever fights a boss may stand behind him as he begins to speak: one sees them at his side until both fight on.
public sealed partial class Bodies
{
    /// <summary>So far beside him, beyond his reach, and nearer to the player.</summary>
    private const float BesideSpeaker = 0.3f, BeforeSpeaker = 0.25f;

    /// <summary>Who has been put beside him.</summary>
    private SceneObject? listener;

    /// <summary>The picture is another one than before: nobody is seen on the way.</summary>
    private bool isCut;

    private void StandToTalk()
    {
        isCut = false;
        var isTalking = UIFubenTaskDialogue.IsOpen && CharacterManager.playerCS.IsStanding();
        if (isTalking == (listener != null))
            return;
        if (listener != null)
        {
            cheering.Remove(listener);
            (listener, isCut) = (null, true);
            ThirdCamera.instance.Alive()?.Cut();
        }
        else if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false } boss && boss.GetComponent<ModelRenderer>() is { } body && ThirdCamera.instance.Alive() is { } camera
            && CharacterManager.playerCS.Alive() is { } hero && !cheering.ContainsKey(hero.Object) && Way(body, hero.Object.Position).Length() < ThirdCamera.Earshot)
        {
            var into = camera.IntoPicture;
            var right = Maths.RightOf(into);
            if (Vector3.Dot(Way(body, hero.Object.Position), right) < 0)
                right = -right;
            var place = At(right);
            if (Navigation.Surface is { } ground && !ground.Contains(place))
                place = At(-right);
            (listener, isCut) = (hero.Object, true);
            cheering[hero.Object] = place;
            camera.CutsToTalk = true;

            Vector3 At(Vector3 side) => body.Foot + side * (body.Reach(body.Foot, side, Tall, Tall) + Shoulder + BesideSpeaker) - into * BeforeSpeaker;
        }
    }
}
