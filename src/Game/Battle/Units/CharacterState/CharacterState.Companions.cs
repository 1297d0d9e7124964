using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Who goes with a unit.
public sealed partial class CharacterState
{
    private const float NearestPet = 1;
    private const float FarthestPet = 2;

    /// <summary>A pet comes out and stays near the unit; one of the same kind only takes the name. Nobody comes for 0.</summary>
    public Pet_AI? CreatePet(long perid, string petName)
    {
        if (Tables.Row<PetNode>(perid) is not { } row
            || Tables.Row<ModelNode>(row.model_id) is not { } model)
            return null;
        if (pet != null && pet.Active && pet.GetComponent<Pet_AI>() is { } known && known.master == this)
        {
            if (known.petID == perid)
            {
                known.ChangePetName(petName);
                return known;
            }

            HidePet();
        }

        if (ResourceManager.Instance.LoadPrefab(model.respath) is not { } template)
            return null;
        var made = template.Copy();
        FerrowUtil.SetParent(made, CharacterManager.GetOrCreate().Object);
        made.LocalScale = new Vector3(row.petModelSize);
        PlacePet(made);
        var agent = made.GetOrAddComponent<NavigationAgent>();
        (agent.Avoidance, agent.Priority, agent.Height, agent.Radius, agent.AngularSpeed) = (Avoidance.None, 55, 0.6f, 0.05f, 360);
        var mind = made.GetOrAddComponent<Pet_AI>();
        mind.InitPet(this, perid, petName);
        pet = made;
        return mind;
    }

    /// <summary>Puts a pet somewhere beside the unit, looking at it.</summary>
    internal void PlacePet(SceneObject pet)
    {
        var way = Maths.Turn(Looks.Range(0, 360), Vector3.UnitY);
        var place = Object.Position + Vector3.Transform(new Vector3(0, 0, Looks.Range(NearestPet, FarthestPet)), way);
        pet.Position = Navigation.Nearest(place, out var ground, FarthestPet) ? ground : Object.Position;
        pet.FaceTo(Object.Position);
    }
}
