#pragma once

#include <string>
#include <vector>

#include "engine/core/component.h"

class Model;
class WidgetGroup;
namespace GlobalMap {
class BaseMapLocationConfiguration;
}

// What is seen behind the words of the loading screen: the place ahead in the evening sun, coming slowly nearer, with
// the boat or ATV that brings him. It has a camera and a light of its own, so it only stands there while no other
// scene does; a still of its last view stays on the screen after it.
class LoadingStage : public Component {
 public:
  void show(const GlobalMap::BaseMapLocationConfiguration* place);  // none: the open country
  void setProgress(float progress);  // the curtain opens after 0; at 1 the still covers all
  void hide();
  void forgetStill();

  Ref<Model> country;
  Ref<Model> landmark;
  Ref<Model> vehicle;
  std::vector<std::string> vehicles;  // their looks, in the order of `Transport`
  Ref<Object> eye;
  Vector3 from, to;  // the way of the eye
  Ref<WidgetGroup> curtain;
  Ref<WidgetGroup> still;
  std::string openCountry;

  FIELDS(country, landmark, vehicle, vehicles, eye, from, to, curtain, still, openCountry)
};
